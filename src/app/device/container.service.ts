import { Injectable, inject } from '@angular/core';
import { KolvexSdk } from '../core/platform/kolvex-sdk';
import { isWebLink } from '../core/platform/outside-links';
import { PlatformService } from '../core/platform/platform.service';

/** What the app around the page can do for it. */
@Injectable({ providedIn: 'root' })
export class ContainerService {
  private readonly platformService = inject(PlatformService);

  async init(): Promise<void> {
    if (!this.platformService.isNative()) return;
    try {
      const { install } = await KolvexSdk.isInstalledApp({ key: 'wallet' });
      console.log('Wallet app installed:', install);
    } catch (error) {
      console.warn('Cannot tell whether the wallet app is installed', error);
    }
  }

  /** The text may come from a scanned code, so only web addresses are opened. */
  openBrowser({ url }: { url?: string | null }): void {
    if (!url || !isWebLink(url)) return;
    if (this.platformService.isNative()) void KolvexSdk.openBrowser({ url });
    else this.platformService.openExternalLink(url);
  }

  echo<T extends object>(record: T): Promise<T> {
    return KolvexSdk.echo(record);
  }

  getMember(): ReturnType<typeof KolvexSdk.getMember> {
    return KolvexSdk.getMember();
  }
}
