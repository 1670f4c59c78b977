import { Injectable, inject } from '@angular/core';
import { ConfigService } from '../../core/config/config.service';
import { KolvexSdk } from '../../core/platform/kolvex-sdk';
import { PlatformService } from '../../core/platform/platform.service';
import { pageGlobal } from '../../model/page-global';
import { NativeAppListenerService } from './native-app-listener.service';

interface LiveMember {
  name?: string;
  email?: string;
  phone?: string;
  guest?: boolean;
}

/** Milliseconds in which the same request is a second tap. */
const DOUBLE_TAP = 500;

/** The host's own browser, in which ordering goes on signed in. */
@Injectable({ providedIn: 'root' })
export class HostBrowser {
  private readonly configs = inject(ConfigService);
  private readonly platform = inject(PlatformService);
  private readonly hub = inject(NativeAppListenerService);
  private last = { request: '', at: 0 };

  /** The session goes along: the address must be one of our own. */
  async open(address: string, deeplink: Record<string, unknown> = {}): Promise<void> {
    const request = JSON.stringify([address, deeplink]);
    if (request === this.last.request && performance.now() - this.last.at < DOUBLE_TAP) return;
    this.last = { request, at: performance.now() };
    const { context } = pageGlobal();
    const url = new URL(address);
    const locale = this.configs.getLocale();
    if (locale) url.searchParams.set('locale', locale);
    const shell = this.platform.getNativePlatform();
    const { name, email, phone, guest } = (context?.['member'] as LiveMember | null) ?? {};
    await KolvexSdk.openBrowser({
      url: url.href,
      member: {
        name,
        email,
        phone,
        isGuest: guest ?? true,
        language: locale,
        sessionId: this.configs.getSessionId(),
        deviceId: this.configs.getDeviceId(),
        universalLink: context?.domain?.[`${shell}UniversalLink`],
        appScheme: context?.domain?.[`${shell}Scheme`],
      },
      deeplink,
      debug: !this.configs.isPrd(),
    });
    // Answers when the guest comes back.
    this.hub.fireFinishData(await KolvexSdk.getFinishData());
  }
}
