import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { SystemConfigService } from '../../core/context/system-config.service';
import { VersionChecker } from '../../core/context/version-checker';
import { DialogService } from '../../core/dialog/dialog.service';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';

interface PlatformRecord {
  updateMessage?: string;
  updateMessage_zh?: string;
}

/** Asks for an update of the installed app when the brand wants one. */
@Injectable({ providedIn: 'root' })
export class VersionPrompt {
  /** A required update is asked for; nothing else works until then. */
  isRequiredUpdate = false;
  /** The check has ended and no decision about an update is open. Later app links wait for it. */
  readonly isCheckedVersion = new BehaviorSubject(false);

  private readonly platform = inject(PlatformService);
  private readonly configs = inject(SystemConfigService);
  private readonly dialogs = inject(DialogService);
  private readonly routing = inject(RoutingService);
  private readonly translate = inject(TranslateService);

  async checkVersion(brandId?: number): Promise<void> {
    if (!this.platform.isNative() || !brandId) return;
    const { version } = await this.platform.getAppInfo();
    this.configs.getSystemBrandConfig(brandId, ({ data }) => {
      const platform = this.platform.getNativePlatform();
      if (!data) this.isCheckedVersion.next(true);
      else if (version) this.compare(version, data, platform);
    });
  }

  /** The alert comes back as often as it is answered. */
  loopShowRequiredAlert(message: string, link?: string): void {
    this.isRequiredUpdate = true;
    const again = () => {
      this.openExternalBrowser(link);
      setTimeout(() => this.loopShowRequiredAlert(message, link));
    };
    this.dialogs.showAlert(message, '', again, false, true);
  }

  openExternalBrowser(link?: string): void {
    if (link) this.routing.openExternalUrl(link);
  }

  private compare(version: string, data: Record<string, unknown>, platform: string): void {
    const check = new VersionChecker(version, data, platform);
    const record = (data[platform] ?? {}) as PlatformRecord;
    const isEnglish = this.translate.getCurrentLang() === 'en';
    const ownMessage = isEnglish ? record.updateMessage : record.updateMessage_zh;
    if (check.requiredUpdate) {
      this.loopShowRequiredAlert(ownMessage || 'global.forceUpgradeMessage', check.updateLink);
    } else if (check.updateAvailable) {
      const answer = (result: string) => {
        if (result === 'confirm') this.openExternalBrowser(check.updateLink);
        else this.isCheckedVersion.next(true);
      };
      this.dialogs.showAlert(ownMessage || 'global.upgradeAvailableMessage', '', answer, true);
    } else {
      this.isCheckedVersion.next(true);
    }
  }
}
