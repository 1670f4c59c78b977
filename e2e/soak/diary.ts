/** What happened during a visit, in its order and in numbers. */
export class Diary {
  readonly counts: Record<string, number> = {};
  private readonly lines: string[] = [];
  private readonly start = Date.now();

  note(line: string): void {
    this.lines.push(`${((Date.now() - this.start) / 1000).toFixed(1).padStart(6)} s  ${line}`);
  }

  count(event: string, detail = ''): void {
    this.counts[event] = (this.counts[event] ?? 0) + 1;
    this.note(`${event} ${detail}`);
  }

  toString(): string {
    return this.lines.join('\n');
  }
}
