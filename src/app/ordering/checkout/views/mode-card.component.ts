import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { edition } from '../../../core/config/edition';
import { DirectoryContext } from '../../../core/context/directory-context';
import { DirectoryService } from '../../../directory/directory.service';
import { BaseView } from '../../../ui/bases/base-view';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { CheckoutState } from '../state/checkout-state';
import { ModeRows } from './mode-rows';

/** The store, place and time of the order. A row that can be changed is a button. */
@Component({
  selector: 'app-mode-card',
  imports: [NgTemplateOutlet, screenParts],
  providers: [ModeRows],
  host: { class: 'ui-card' },
  templateUrl: './mode-card.component.html',
})
export class ModeCardComponent extends BaseView {
  protected readonly state = inject(CheckoutState);
  protected readonly rows = inject(ModeRows);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryService = inject(DirectoryService);

  /** "15 MIN", as long as the order is for now. */
  protected delayTime(): string | null {
    const { mode, orderStore } = this.state;
    const isAtOnce = (mode === 'takeaway' || mode === 'dinein') && this.directoryContext.state?.asap;
    if (!isAtOnce || (mode === 'dinein' && this.context.brandId === edition.noDineinDelayBrandId))
      return null;
    const minutes = this.directoryService.getDelayTime(mode, orderStore);
    return minutes > 0 ? `${minutes} ${this.t.instant('byod.components.order-card.minutes')}` : null;
  }
}
