import { inject } from '@angular/core';
import { type Observable, take } from 'rxjs';
import { DialogService } from '../../../core/dialog/dialog.service';

/** Sends a form's requests under the progress overlay, one at a time: the overlay alone comes too late for a double tap. */
export class BlockingRequest {
  isBusy = false;

  private readonly dialogService = inject(DialogService);

  /** The overlay is gone when `done` or `failed` is called. By default a 401 signs nobody out: here it means a wrong password or code. */
  send<T>(
    request: Observable<T>,
    done: (answer: T) => void,
    failed = (error: unknown) => this.dialogService.showError(error, false),
  ): void {
    if (this.isBusy) return;
    this.block(true);
    request.pipe(take(1)).subscribe({
      next: (answer) => {
        this.block(false);
        done(answer);
      },
      error: (error: unknown) => {
        this.block(false);
        failed(error);
      },
    });
  }

  /** For what only the page in view needs: neither answer nor failure matters to a guest who has gone elsewhere. */
  ask<T>(
    request: Observable<T>,
    hasLeft: () => boolean,
    done: (answer: T) => void,
    failed = (error: unknown) => this.dialogService.showError(error, false),
  ): void {
    this.send(
      request,
      (answer) => hasLeft() || done(answer),
      (error) => hasLeft() || failed(error),
    );
  }

  private block(on: boolean): void {
    this.isBusy = on;
    this.dialogService.superloading(on);
  }
}
