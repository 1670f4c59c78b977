import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { ownDateText } from '../../ui/formatters/date-text';
import { screenParts } from '../../ui/widgets/screen-parts';
import { KolvexCurrencyPipe } from '../shell/kolvex-currency.pipe';

export interface Activity {
  type?: string;
  create?: number;
  order?: { type?: string };
  store?: { name?: string };
  reward?: { name?: string };
  amount?: number;
  points?: number;
  usedPoints?: number;
}

export type ActivityList = 'transactions' | 'redemptions' | 'combined';

const icons: Partial<Record<string, string>> = { redeem: 'points-redeem', rollback: 'points-refund-order' };

/** One entry of the member's activity, as the list that holds it shows it. */
@Component({
  selector: 'app-activity-card',
  imports: [KolvexCurrencyPipe, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-row py-3', role: 'listitem' },
  template: `
    @let item = entry();
    @let isRedemption = list() === 'redemptions';
    @let rewardName = isRedemption || showOfferName() ? item.reward?.name : '';
    <span class="center size-10 flex-none rounded-full bg-sunken text-ink-soft">
      @if (isRedemption) {
        <img class="size-6" alt="" src="assets/images/order-mode/delivery.svg" />
      } @else {
        <app-icon [name]="icon()" [size]="24" />
      }
    </span>
    <span class="ui-row-text">
      <span class="ui-note">{{ created('dd/MM/yyyy') }}</span>
      @if (rewardName) {
        <span class="block font-semibold">{{ rewardName }}</span>
      }
      <span class="block">{{ item.store?.name }}</span>
      @if (!isRedemption) {
        <span class="ui-note">{{ created('h:mm a') }}</span>
      }
    </span>
    <span class="flex flex-none flex-col items-end">
      @if (list() !== 'combined' || (item.amount ?? 0) > 0) {
        <span>{{ item.amount | kolvexCurrency }}</span>
      }
      @if (isRedemption) {
        <span class="font-semibold text-bad"
          >-{{ pointDisplay | translate: { points: item.usedPoints ?? 0 } }}</span
        >
      } @else if (showPoints()) {
        @if (rewardName) {
          <span class="ui-tag">{{ 'crm.membership.membership-page.redeemed' | translate }}</span>
        } @else if (list() === 'transactions') {
          <span class="font-semibold text-good"
            >+{{ pointDisplay | translate: { points: item.points ?? 0 } }}</span
          >
        } @else {
          @let isLoss = item.usedPoints || item.type === 'rollback';
          @let points = item.usedPoints || item.points || 0;
          <span class="font-semibold" [class]="isLoss ? 'text-bad' : 'text-good'">
            {{ isLoss ? '-' : '+' }}{{ pointDisplay | translate: { points } }}
          </span>
        }
      }
    </span>
  `,
})
export class ActivityCardComponent {
  readonly entry = input.required<Activity>();
  readonly list = input.required<ActivityList>();
  readonly showOfferName = input(false);
  readonly showPoints = input(false);

  private readonly userLang = inject(MemberContext).userLang;
  protected readonly pointDisplay = 'crm.membership.membership-page.point-display';
  protected readonly icon = computed(() => {
    const { type = '', order } = this.entry();
    if (this.list() === 'combined') return icons[type] ?? 'points-earn';
    return order?.type ? `order_mode_${order.type}` : 'points-earn';
  });

  protected created(pattern: string): string {
    return ownDateText(this.entry().create ?? Date.now(), pattern, this.userLang);
  }
}
