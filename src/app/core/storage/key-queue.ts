/** Runs the jobs of one key one after another, in the order in which they were issued; other keys do not wait. */
export class KeyQueue {
  private readonly tails = new Map<string, Promise<unknown>>();

  run<T>(key: string, job: () => Promise<T>): Promise<T> {
    const result = (this.tails.get(key) ?? Promise.resolve()).then(job);
    const tail = result
      .catch(() => undefined)
      .then(() => {
        if (this.tails.get(key) === tail) this.tails.delete(key);
      });
    this.tails.set(key, tail);
    return result;
  }

  /** Done when every job issued so far has ended. */
  async idle(): Promise<void> {
    await Promise.all(this.tails.values());
  }
}
