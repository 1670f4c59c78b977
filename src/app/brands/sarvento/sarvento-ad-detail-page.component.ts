import { ChangeDetectionStrategy, Component } from '@angular/core';
import AdDetailPageComponent from '../../directory/content/ad-detail-page.component';
import { injectOpenedAd } from './opened-ad';

/** Takes the place of the directory's ad page: the main picture, and the way back on every screen. */
@Component({
  selector: 'app-sarvento-ad-detail-page',
  imports: [AdDetailPageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block h-full' },
  template: `
    @if (ad) {
      <app-ad-detail-page imgName="default" [closes]="false" />
    }
  `,
})
export default class SarventoAdDetailPageComponent {
  protected readonly ad = injectOpenedAd();
}
