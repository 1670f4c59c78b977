import { Injectable, inject } from '@angular/core';
import { KolvexSdk } from '../../core/platform/kolvex-sdk';
import { inShell } from '../../core/platform/shell';
import { isOpenable } from '../../core/platform/outside-links';
import { RoutingService } from '../../core/routing/routing.service';
import type { SdkUrlOptions } from '../../core/routing/sdk-url';
import { StorageService } from '../../core/storage/storage.service';
import { isMember } from '../../model/member/member';
import { pageGlobal } from '../../model/page-global';
import { withPlugin } from './shell-plugins';

/** Leaves the app, its container or its web view where there is one; the rest is the same as in a browser. */
@Injectable({ providedIn: 'root' })
export class NativeRoutingService extends RoutingService {
  private readonly storage = inject(StorageService);

  override canOpenSdkBrowser(options: SdkUrlOptions, open = true): boolean {
    const { context } = pageGlobal();
    const wanted = context?.config?.data?.app?.['useSdkForOrderingInApp'];
    if (!wanted || !this.platform.isNative() || this.platform.isSDK() || !context?.domain?.name) return false;
    const url = this.generateSdkUrl(options);
    if (!isOwn(url, context.domain.name)) return false;
    if (open) void this.openHostBrowser(url, options.deeplink);
    return true;
  }

  override openBrowser(options: SdkUrlOptions): void {
    if (!inShell()) return super.openBrowser(options);
    const url = this.generateSdkUrl(options);
    if (url) void KolvexSdk.openBrowser({ url });
  }

  override openExternalUrl(url: string): void {
    if (!inShell()) super.openExternalUrl(url);
    else if (isOpenable(url)) void KolvexSdk.openExternalUrl({ url });
  }

  override exit(): void {
    if (inShell()) void import('@capacitor/app').then(({ App }) => App.exitApp());
    else super.exit();
  }

  /** Hands the result and the member who signed in here back to the host container, and closes it. */
  override async finish(closedData: Record<string, unknown> = {}): Promise<void> {
    if (!inShell() && !this.platform.isSDK()) return super.finish(closedData);
    const { context } = pageGlobal();
    const member = context?.['member'] as { guest?: boolean } | null | undefined;
    const saved = isMember(member)
      ? await this.storage.getStorage(`BYODMEMBERKEY_${context?.brandId}`)
      : null;
    await KolvexSdk.finish(saved ? { ...closedData, byodMemberStr: JSON.stringify(saved) } : closedData);
  }

  async dismiss(data: Record<string, unknown> = {}): Promise<void> {
    await KolvexSdk.dismiss(data);
  }

  override dismissPreLoader(): void {
    super.dismissPreLoader();
    withPlugin('SplashScreen', (splash) => splash.hide()).catch(() => undefined);
  }

  private async openHostBrowser(url: string, deeplink?: Record<string, unknown>): Promise<void> {
    const { HostBrowser } = await import('./host-browser');
    await this.injector.get(HostBrowser).open(url, deeplink);
  }
}

/** Ordering goes on signed in, so nobody else's address will do. */
function isOwn(address: string, domain: string): boolean {
  try {
    const own = new URL(domain.startsWith('http') ? domain : `https://${domain}`);
    const { protocol, host } = new URL(address);
    return protocol === 'https:' && host === own.host;
  } catch {
    return false;
  }
}
