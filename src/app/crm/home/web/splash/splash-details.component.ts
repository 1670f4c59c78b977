import { Component, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { SettingManager } from '../../../../core/config/setting-manager';
import type { Switch } from '../../../../core/config/settings';
import { screenParts } from '../../../../ui/widgets/screen-parts';
import { OpenHouringsWithLanguagePipe } from '../open-hourings-with-language.pipe';
import { ALWAYS_OPEN, HoursLine } from '../opening-hours-texts';

/** The details that not every layout has. */
export type DetailKey = 'storeFront' | 'lineBreak' | 'phone';

/** What the splash tells of a store or a food court. */
export interface Place {
  name?: string;
  phone?: string;
  location?: object | null;
}

@Component({
  selector: 'app-splash-details',
  imports: [OpenHouringsWithLanguagePipe, TranslatePipe, screenParts],
  templateUrl: './splash-details.component.html',
  host: { class: 'content flex min-w-0 flex-wrap items-start gap-4' },
})
export class SplashDetailsComponent {
  readonly place = input.required<Place>();
  readonly keys = input.required<readonly DetailKey[]>();
  readonly logoUrl = input<string>();
  readonly spot = input<string>();
  readonly wide = input(false);
  readonly hours = input.required<HoursLine[]>();
  /** Until then the lines only keep their room, so that the button below stays under the finger. */
  readonly hoursKnown = input(true);

  protected readonly t = inject(TranslateService);
  protected readonly alwaysOpen = ALWAYS_OPEN;
  private readonly settingManager = inject(SettingManager);
  protected readonly hideStoreName = this.isOn('hideStoreName');
  protected readonly hideLocation = this.isOn('hideLocation');
  protected readonly hideStoreLogo = this.isOn('hideStoreLogo');
  protected readonly hidePhone = this.isOn('hideStorePhoneInfoInSplashPage');
  protected readonly hideStoreHours = this.isOn('hideStoreHours');

  protected isOn(setting: Switch): boolean {
    return this.settingManager.get(setting, false);
  }
}
