import { Injectable, Injector, inject } from '@angular/core';
import { provideAppDialogs } from '../../core/dialog/app-dialogs';
import type { DialogHandle, DialogOptions } from '../../core/dialog/dialog-controller';
import { DialogService } from '../../core/dialog/dialog.service';

const HANDSET_PORTRAIT = '(max-width: 599.98px) and (orientation: portrait)';

/** The dialog service of the ordering and membership features: it also opens dialogs by name. */
@Injectable({ providedIn: 'root' })
export class LazyDialogService extends DialogService {
  constructor() {
    super();
    provideAppDialogs(this, inject(Injector));
  }

  /** A phone that is held upright. */
  get mobile(): boolean {
    return matchMedia(HANDSET_PORTRAIT).matches;
  }

  override async openLazyDialog(
    name: string,
    input?: object,
    options: DialogOptions = {},
  ): Promise<DialogHandle | undefined> {
    const { DialogModule } = await this.tapSign.during(import('./dialog.module'));
    const component = DialogModule.getComponent(name);
    if (component) return this.openDialog(component, input, options);
    console.log(`WARNING: NO DIALOG ${name}`);
    return undefined;
  }

  /** Over the whole screen of a phone, and over most of a larger one. */
  override openLazyFullDialog(
    name: string,
    input?: object,
    options: DialogOptions = {},
  ): Promise<DialogHandle | undefined> {
    const size = this.mobile ? { minWidth: '100%', height: '100%' } : { maxWidth: '80vw', maxHeight: '80vh' };
    return this.openLazyDialog(name, input, { ...options, ...size });
  }
}
