import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Ad } from '../../../model/store/store-records';
import { BaseView } from '../../../ui/bases/base-view';

/** The brand's ads above the menu. */
@Component({ selector: 'app-banner', changeDetection: ChangeDetectionStrategy.OnPush, template: '' })
export class BannerComponent extends BaseView {
  readonly banners = input<readonly Ad[]>([]);
}
