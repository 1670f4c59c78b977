import { Injectable, inject } from '@angular/core';
import { ConfigService } from '../../core/config/config.service';
import { KolvexSdk } from '../../core/platform/kolvex-sdk';
import { inShell } from '../../core/platform/shell';
import { RoutingService } from '../../core/routing/routing.service';
import type { SdkUrlOptions } from '../../core/routing/sdk-url';
import { StorageService } from '../../core/storage/storage.service';
import { pageGlobal } from '../../model/page-global';
import { NativeAppListenerService } from './native-app-listener.service';
import { withPlugin } from './shell-plugins';

interface LiveMember {
  name?: string;
  email?: string;
  phone?: string;
  sessionId?: string;
  guest?: boolean;
}

/** Leaves the app, its container or its web view where there is one; the rest is the same as in a browser. */
@Injectable({ providedIn: 'root' })
export class NativeRoutingService extends RoutingService {
  private readonly configs = inject(ConfigService);
  private readonly storage = inject(StorageService);
  private readonly hub = inject(NativeAppListenerService);

  override canOpenSdkBrowser(options: SdkUrlOptions, open = true): boolean {
    const { context } = pageGlobal();
    const wanted = context?.config?.data?.app?.['useSdkForOrderingInApp'];
    if (!wanted || !this.platform.isNative() || this.platform.isSDK() || !context?.domain?.name) return false;
    const url = this.generateSdkUrl(options);
    if (!url) return false;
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
    else if (url) void KolvexSdk.openExternalUrl({ url });
  }

  override exit(): void {
    if (inShell()) void import('@capacitor/app').then(({ App }) => App.exitApp());
    else super.exit();
  }

  /** Hands the result and the member who signed in here back to the host container, and closes it. */
  override async finish(closedData: Record<string, unknown> = {}): Promise<void> {
    if (!inShell() && !this.platform.isSDK()) return super.finish(closedData);
    const { context } = pageGlobal();
    const member = context?.['member'] as LiveMember | null | undefined;
    const saved =
      member && !member.guest ? await this.storage.getStorage(`BYODMEMBERKEY_${context?.brandId}`) : null;
    await KolvexSdk.finish(saved ? { ...closedData, byodMemberStr: JSON.stringify(saved) } : closedData);
  }

  async dismiss(data: Record<string, unknown> = {}): Promise<void> {
    await KolvexSdk.dismiss(data);
  }

  override dismissPreLoader(): void {
    super.dismissPreLoader();
    withPlugin('SplashScreen', (splash) => splash.hide()).catch(() => undefined);
  }

  /** Ordering goes on in the host's browser, signed in. So the address must be our own. */
  private async openHostBrowser(address: string, deeplink: Record<string, unknown> = {}): Promise<void> {
    const domain = pageGlobal().context?.domain ?? {};
    const url = new URL(address);
    const own = new URL(domain.name?.startsWith('http') ? domain.name : `https://${domain.name}`);
    if (url.protocol !== 'https:' || url.host !== own.host) {
      console.warn('Not an address of this edition: not opened');
      return;
    }
    const locale = this.configs.getLocale();
    if (locale) url.searchParams.set('locale', locale);
    const shell = this.platform.getNativePlatform();
    const { name, email, phone, guest } = (pageGlobal().context?.['member'] as LiveMember | null) ?? {};
    await KolvexSdk.openBrowser({
      url: url.href,
      member: {
        ...{ name, email, phone, isGuest: guest ?? true, language: locale },
        sessionId: this.configs.getSessionId(),
        deviceId: this.configs.getDeviceId(),
        universalLink: domain[`${shell}UniversalLink`],
        appScheme: domain[`${shell}Scheme`],
      },
      deeplink,
      debug: !this.configs.isPrd(),
    });
    // Answers when the guest comes back.
    this.hub.fireFinishData(await KolvexSdk.getFinishData());
  }
}
