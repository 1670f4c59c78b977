import { ErrorHandler, Injectable } from '@angular/core';

/** An error that the guest is told about: `name` selects its texts. */
export interface AppError {
  name: string;
  layout: 'dialog' | 'toast';
}

/** Last stop of every error that nobody caught. */
@Injectable({ providedIn: 'root' })
export class AppErrorHandler implements ErrorHandler {
  handleError(error: unknown): void {
    console.error(error);
  }
}
