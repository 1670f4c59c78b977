import type { Type } from '@angular/core';
import type { MatDialogConfig } from '@angular/material/dialog';
import type { Observable } from 'rxjs';

/** An open dialog. */
export interface DialogHandle<R = unknown> {
  close(result?: R): void;
  afterClosed(): Observable<R | undefined>;
}

/** A dialog's component, or how to load it. */
export type DialogComponent<C = unknown> = Type<C> | { load(): Promise<Type<C>> };

export type DialogOptions<D = unknown> = MatDialogConfig<D>;

/** Opens component dialogs; `MatDialog` is one. */
export interface DialogController {
  // The component decides what it answers.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  open(component: Type<any>, options?: DialogOptions<any>): DialogHandle<any>;
  closeAll(): void;
}

export interface SnackOptions {
  duration?: number;
  verticalPosition?: 'top' | 'bottom';
  panelClass?: string[];
}

/** Shows one line of text at the edge of the screen; `MatSnackBar` is one. */
export interface SnackBarController {
  open(message: string, action?: string, options?: SnackOptions): { onAction(): Observable<void> };
}
