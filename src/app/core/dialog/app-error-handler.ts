import { ErrorHandler, Injectable, Injector, NgZone, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { SentryService } from '../platform/sentry.service';
import { DialogService } from './dialog.service';

/** An error that the guest is told about: `name` selects its texts. */
export interface AppError {
  name: string;
  layout: 'dialog' | 'toast';
}

/** Last stop of every error that nobody caught. */
@Injectable({ providedIn: 'root' })
export class AppErrorHandler implements ErrorHandler {
  private readonly sentry = inject(SentryService);
  // The dialogs come to life with the first error that needs them: they depend on much that handles errors itself.
  private readonly injector = inject(Injector);

  handleError(error: unknown): void {
    const { name, layout } = unwrap(error) as Partial<AppError>;
    console.error(name ?? 'Error', error);
    this.sentry.captureException(error);
    if (name && (layout === 'dialog' || layout === 'toast')) {
      this.injector.get(NgZone).run(() => this.tellGuest(name, layout));
    }
  }

  private tellGuest(name: string, layout: AppError['layout']): void {
    const dialogs = this.injector.get(DialogService);
    const text = (part: string) =>
      this.injector.get(TranslateService).instant(`error-codes.${name}.${part}`) as string;
    if (layout === 'dialog') dialogs.showAlert(text('title'), text('message'));
    else dialogs.showToast(text('message'), 1000, 'bottom');
  }
}

/** An error thrown inside a promise arrives in a wrapper. */
function unwrap(error: unknown): object {
  const inner = (error as { rejection?: unknown } | null)?.rejection ?? error;
  return typeof inner === 'object' && inner ? inner : {};
}
