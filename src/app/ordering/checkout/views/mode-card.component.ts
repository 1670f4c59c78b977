import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseView } from '../../../ui/bases/base-view';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';
import { CheckoutState } from '../state/checkout-state';
import { ModeRows } from './mode-rows';

/** The store, place and time of the order. A row that can be changed is a button. */
@Component({
  selector: 'app-mode-card',
  imports: [IconComponent, ImgComponent, NgTemplateOutlet, TranslatePipe],
  providers: [ModeRows],
  host: { class: 'ui-card' },
  templateUrl: './mode-card.component.html',
})
export class ModeCardComponent extends BaseView {
  protected readonly state = inject(CheckoutState);
  protected readonly rows = inject(ModeRows);
}
