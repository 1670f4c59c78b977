import { Injectable, inject } from '@angular/core';
import { KolvexSdk } from '../../core/platform/kolvex-sdk';
import { isWebLink } from '../../core/platform/outside-links';
import { PlatformService } from '../../core/platform/platform.service';

/** The maker's container around the app. */
@Injectable({ providedIn: 'root' })
export class NativeContainerService {
  private readonly platform = inject(PlatformService);

  async init(): Promise<void> {
    if (!this.platform.isNative()) return;
    try {
      const { install } = await KolvexSdk.isInstalledApp({ key: 'wallet' });
      console.log('Wallet app installed:', install);
    } catch (error) {
      console.warn('Cannot tell whether the wallet app is installed', error);
    }
  }

  /** The address may come from a scanned code. */
  openBrowser({ url }: { url?: string | null }): void {
    if (!url || !isWebLink(url)) return;
    if (this.platform.isNative()) void KolvexSdk.openBrowser({ url });
    else this.platform.openExternalLink(url);
  }

  echo<T extends object>(record: T): Promise<T> {
    return KolvexSdk.echo(record);
  }

  getMember(): Promise<{ member?: unknown }> {
    return KolvexSdk.getMember();
  }
}
