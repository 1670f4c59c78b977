import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import AdDetailPageComponent from '../../directory/content/ad-detail-page.component';
import {
  AppCustomSocialButtonComponent,
  type SocialButton,
} from '../../ui/widgets/controls/app-custom-social-button.component';
import { injectOpenedAd } from './opened-ad';

/** An ad with a button for each of its links, and the way to the stores. */
@Component({
  selector: 'app-brand-ad-detail-page',
  imports: [AdDetailPageComponent, AppCustomSocialButtonComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block h-full' },
  template: `
    <app-ad-detail-page imgName="default" [closes]="false" [hasActions]="false">
      @if (buttons.length) {
        <footer class="ui-action-bar"><app-app-custom-social-button [buttons]="buttons" /></footer>
      }
    </app-ad-detail-page>
  `,
})
export default class BrandAdDetailPageComponent {
  protected readonly buttons: SocialButton[];

  constructor() {
    const links = Object.values(injectOpenedAd()?.links ?? {}).filter((link) => !!link);
    const title = inject(TranslateService).instant('app.news-page.locate-us');
    this.buttons = links.length ? [...links, { title, action: 'locateUs' }] : [];
  }
}
