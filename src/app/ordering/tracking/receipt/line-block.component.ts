import { Component, Input } from '@angular/core';
import type { PlacedLine } from '../../../model/order/placed-order';

/** The frame of one line, which marks sets and rewards. */
@Component({
  selector: 'app-line-block',
  host: {
    class: 'item-div-test block py-2',
    '[class.set-item]': '(line.items?.length ?? 0) > 1',
    '[class.reward-item]': 'line.redeem',
  },
  template: `
    @if (line.redeem) {
      <p class="reward-box flex items-center gap-1 pb-1">
        <img src="assets/images/gift.svg" alt="" width="16" height="16" />
        <span class="title-pt text-xs font-semibold text-brand-ink">Reward</span>
      </p>
    }
    <ng-content />
  `,
})
export class LineBlockComponent {
  @Input({ required: true }) line!: PlacedLine;
}
