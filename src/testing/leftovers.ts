/** The timers and requests that a test begins. Those it has not ended would go on in the next, on the same page. */
export class Leftovers implements ZoneSpec {
  readonly name = 'leftovers';
  private readonly tasks = new Set<Task>();

  onScheduleTask(parent: ZoneDelegate, _current: Zone, target: Zone, task: Task): Task {
    // Frames come at once, and jsdom counts those of the whole page by one timer.
    if (task.source === 'requestAnimationFrame')
      return Zone.root.run(() => parent.scheduleTask(target, task));
    // Nor does the database wait for anything, and a connection may serve several tests.
    if (task.type === 'macroTask' && task.source !== 'setImmediate') this.tasks.add(task);
    return parent.scheduleTask(target, task);
  }

  end(): void {
    for (const task of this.tasks) if (task.state === 'scheduled') task.zone.cancelTask(task);
    this.tasks.clear();
  }
}
