import type { Type } from '@angular/core';
import type { MatDialogConfig } from '@angular/material/dialog';
import type { Observable } from 'rxjs';

/** An open dialog. */
export interface DialogHandle<R = unknown> {
  close(result?: R): void;
  afterClosed(): Observable<R | undefined>;
}

export type DialogOptions<D = unknown> = MatDialogConfig<D>;

/** What an alert or a question says. */
export interface BoxData {
  title?: string;
  message?: string;
  /** By which it describes the dialog. */
  messageId?: string;
  /** Line above the message, such as a server's error code. */
  error?: string;
  /** The message is markup. */
  useInnerHtmlMsg?: boolean;
  /** Texts of the buttons. An alert has one alone, unless `showCancel` is set. */
  ok?: string;
  cancel?: string;
  showCancel?: boolean;
  /** The cancel button comes after the other one. */
  cancelButtononRightSide?: boolean;
  callback?: (answer: 'OK' | null) => void;
}

/** Opens component dialogs; `MatDialog` is one. */
export interface DialogController {
  // The component decides what it gets and answers.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  open(component: Type<any>, options?: DialogOptions<any>): DialogHandle<any>;
}

export interface SnackOptions {
  duration?: number;
  verticalPosition?: 'top' | 'bottom';
  panelClass?: string[];
}

/** Shows one line of text at the edge of the screen. */
export interface SnackBarController {
  open(message: string, action?: string, options?: SnackOptions): { onAction(): Observable<void> };
}

/** The thing itself, or how to load it on first use. */
export type Loadable<T> = T | { load(): Promise<T> };

/** A file may have it as its default, as for the router. */
export type DialogComponent = Loadable<Type<unknown> | { default: Type<unknown> }>;

export function loaded<T extends object>(thing: Loadable<T>): T | Promise<T> {
  return 'load' in thing ? thing.load() : thing;
}
