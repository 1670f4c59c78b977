const PAUSE = 300;

/** Lets a double tap count once, also where its second half lands on a neighbouring row. */
export class TapPause {
  private isPaused = false;

  run(action: () => void): void {
    if (this.isPaused) return;
    this.isPaused = true;
    setTimeout(() => (this.isPaused = false), PAUSE);
    action();
  }
}
