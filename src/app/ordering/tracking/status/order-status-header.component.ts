import { Component, Input, inject } from '@angular/core';
import { edition } from '../../../core/config/edition';
import { AppContext } from '../../../core/context/app-context';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { type OrderState, orderState } from './order-state';

const signs = {
  paid: { icon: 'check_circle', colour: 'text-good' },
  failed: { icon: 'highlight_off', colour: 'text-bad' },
  cancelled: { icon: 'highlight_off', colour: 'text-bad' },
  pending: { icon: 'hourglass_top', colour: 'text-[#7239b3]' },
};

/** Greets the guest and says in one sentence where the order stands. Not OnPush: live updates change the same record. */
@Component({
  selector: 'app-order-status-header',
  imports: [screenParts],
  host: { class: 'flex items-center gap-3' },
  template: `
    @let state = getPaymentStatus();
    @if (state === 'success') {
      <app-icon class="flex-none text-good" size="40" [name]="successIcon" />
    } @else {
      <app-icon
        class="flex-none"
        source="mat"
        size="40"
        [class]="signs[state].colour"
        [name]="signs[state].icon"
      />
    }
    <div class="min-w-0 wrap-break-word">
      @let name = order?.member?.name || order?.username;
      @if (name) {
        <p class="text-lg font-semibold">{{ greeting | translate: { name } }}</p>
      }
      <p
        role="status"
        class="whitespace-pre-line"
        [class]="name ? 'text-ink-soft' : 'text-base font-semibold'"
      >
        {{ orderStatusKey + state | translate }}
      </p>
      @if ('byod.components.order-status.sub-message' | translate; as more) {
        <p class="whitespace-pre-line text-ink-soft">{{ more }}</p>
      }
    </div>
  `,
})
export class OrderStatusHeaderComponent {
  @Input() order?: PlacedOrder | null;

  protected readonly signs = signs;
  protected readonly successIcon =
    edition.redMarkBrandId && Number(inject(AppContext).brandId) === edition.redMarkBrandId
      ? 'jxc_check_circle_red'
      : 'vx_check_circle_green';

  protected get orderStatusKey(): string {
    return this.order?.type === 'membership'
      ? 'byod.components.membership-order-status.'
      : 'byod.components.order-status.';
  }

  protected get greeting(): string {
    return this.order?.status === 'cancelled'
      ? 'byod.components.order-status.hi'
      : 'byod.components.order-status.thanks';
  }

  getPaymentStatus(): OrderState {
    const state = orderState(this.order);
    if (this.order?.paid !== false || !['paid', 'success'].includes(state)) return state;
    // Nobody has paid yet. A dish is cooked all the same, and a membership is not bought.
    return this.order.type === 'membership' ? 'pending' : 'success';
  }
}
