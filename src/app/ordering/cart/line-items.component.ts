import { Component, inject, input } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { type ChangeText, changesOf } from '../../engine/order/line-changes';
import type { OrderItem } from '../../model/items/order-item';
import { PointDisplayPipe } from '../../ui/formatters/point-display.pipe';
import { PriceDisplayPipe } from '../../ui/formatters/price-display.pipe';
import { screenParts } from '../../ui/widgets/screen-parts';
import { type LineForm, type LineRow, lineRows } from './line-rows';

/** What a line consists of, and what it costs. */
@Component({
  selector: 'app-line-items',
  imports: [PointDisplayPipe, screenParts],
  host: { class: 'flex min-w-0 flex-col gap-0.5 wrap-anywhere' },
  templateUrl: './line-items.component.html',
})
export class LineItemsComponent {
  readonly line = input.required<OrderItem>();
  readonly form = input.required<LineForm>();
  readonly hidePrice = input(false);
  readonly showItemTitle = input(false);

  protected readonly context = inject(AppContext);
  private readonly settingManager = inject(SettingManager);
  private readonly priceDisplay = new PriceDisplayPipe();

  /** What the guest has not chosen so. */
  protected changes(): ChangeText[] {
    return changesOf(this.line(), (amount) => this.priceDisplay.transform(amount, true, this.context));
  }

  /** Not remembered: the order changes its lines in place. */
  protected rows(): LineRow[] {
    const settings = {
      hidePrice: this.hidePrice(),
      hideZeroPrice: this.settingManager.get('menu.hideZeroItemPrice', false),
      showItemTitle: this.showItemTitle(),
    };
    return lineRows(this.line(), this.form(), settings);
  }
}
