import { type Observable, ReplaySubject } from 'rxjs';
import type { DialogHandle } from './dialog-controller';

/** Handle of a dialog whose code is still on its way. Closed before that, it never shows. */
export class PendingDialog<R = unknown> implements DialogHandle<R> {
  private readonly closed = new ReplaySubject<R | undefined>(1);
  private dialog?: DialogHandle<R>;
  private cancelled = false;

  /**
   * @param ready resolves to the function that opens it
   * @param report takes a failure, after which the dialog counts as dismissed
   */
  constructor(ready: Promise<() => DialogHandle<R>>, report?: (error: unknown) => void) {
    ready.then(
      (open) => {
        if (this.cancelled) return;
        this.dialog = open();
        this.dialog.afterClosed().subscribe(this.closed);
      },
      (error: unknown) => {
        if (this.cancelled) return;
        report?.(error);
        this.close();
      },
    );
  }

  close(result?: R): void {
    if (this.dialog) {
      this.dialog.close(result);
    } else {
      this.cancelled = true;
      this.closed.next(result);
      this.closed.complete();
    }
  }

  afterClosed(): Observable<R | undefined> {
    return this.closed.asObservable();
  }
}
