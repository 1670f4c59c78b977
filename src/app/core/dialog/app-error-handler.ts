import { ErrorHandler, Injectable, Injector, NgZone, inject } from '@angular/core';
import { LateCode, isOutOfReach } from '../platform/late-code';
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
    const { build = 'of a developer' } = document.documentElement.dataset;
    console.error(name ?? 'Error', error, `Build ${build}`);
    this.sentry.setTag('build', build);
    this.sentry.captureException(error);
    const zone = () => this.injector.get(NgZone);
    if (name && (layout === 'dialog' || layout === 'toast')) zone().run(() => this.tellGuest(layout, name));
    else if (isOutOfReach(unwrap(error))) zone().run(() => this.injector.get(LateCode).tell());
  }

  private tellGuest(layout: AppError['layout'], name: string): void {
    const dialogs = this.injector.get(DialogService);
    const message = `error-codes.${name}.message`;
    if (layout === 'dialog') dialogs.showAlert(`error-codes.${name}.title`, message);
    else dialogs.showToast(message, 1000, 'bottom');
  }
}

/** An error thrown inside a promise arrives in a wrapper. */
function unwrap(error: unknown): object {
  const inner = (error as { rejection?: unknown } | null)?.rejection ?? error;
  return typeof inner === 'object' && inner ? inner : {};
}
