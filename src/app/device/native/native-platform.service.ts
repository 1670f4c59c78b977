import { Injectable } from '@angular/core';
import { isOpenable } from '../../core/platform/outside-links';
import { type AppInfo, PlatformService } from '../../core/platform/platform.service';
import { inShell, shellPlatform, type NativePlatform } from '../../core/platform/shell';
import { withPlugin } from './shell-plugins';

/** Knows the phone shell; outside it, the same as in a browser. */
@Injectable({ providedIn: 'root' })
export class NativePlatformService extends PlatformService {
  private appInfo?: AppInfo;

  override isNative(): boolean {
    return inShell();
  }

  override getNativePlatform(): NativePlatform {
    return shellPlatform();
  }

  override async getAppInfo(): Promise<AppInfo> {
    if (!this.isNative()) return super.getAppInfo();
    if (!this.appInfo) {
      const { App } = await import('@capacitor/app');
      const { id, version } = await App.getInfo();
      this.appInfo = { id, version };
    }
    return this.appInfo;
  }

  override getAppInfoInstant(): AppInfo | null {
    return this.appInfo ?? null;
  }

  override getVersion(): string {
    return this.isNative() ? (this.appInfo?.version ?? '') : super.getVersion();
  }

  override openExternalLink(url: string): void {
    if (!this.isNative()) super.openExternalLink(url);
    else if (isOpenable(url)) void import('@capacitor/browser').then(({ Browser }) => Browser.open({ url }));
  }

  override async openSettingsPage(): Promise<void> {
    await withPlugin('NativeSettings', (settings) =>
      settings.open({ optionAndroid: 'application_details', optionIOS: 'app' }),
    );
  }
}
