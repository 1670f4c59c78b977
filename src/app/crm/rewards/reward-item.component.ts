import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { ActivatedRoute } from '@angular/router';
import { MemberContext } from '../../core/context/member-context';
import { NavParams } from '../../core/routing/nav-params';
import { RoutingService } from '../../core/routing/routing.service';
import { Data } from '../../model/data';
import { Offer, Reward } from '../../model/discounts/offer';
import { DateLocalePipe } from '../../ui/formatters/date-locale.pipe';
import { redrawWithApp } from '../../ui/services/redraw';
import { screenParts } from '../../ui/widgets/screen-parts';
import { CouponUse } from './coupon-use';
import { type RewardType, canAfford, startsLater } from './offer-groups';
import { PlainTextPipe } from './plain-text.pipe';
import { REWARD_BUILD } from './reward-build';

/** What the detail page is opened with. */
export interface RewardChoice {
  offer?: Offer;
  reward?: Reward;
  type?: RewardType;
}

const copyOf = (record: object) => JSON.parse(JSON.stringify(record)) as object;

/** A coupon that the member holds, or a reward that points can buy, as a ticket. The host lays the tickets out. */
@Component({
  selector: 'app-offer-item',
  imports: [DateLocalePipe, MatProgressBar, PlainTextPipe, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './reward-item.component.html',
  styleUrl: './reward-item.component.css',
})
export class RewardItemComponent {
  /** Plain records will do; they are never changed. */
  readonly offer = input<object | null>();
  readonly reward = input<object | null>();
  readonly type = input<RewardType>();
  /** False: the coupon does not fit the ordering mode. */
  readonly isSatisfied = input(true);
  /** These five have no effect; hosts pass them. */
  readonly showMobileBtn = input(true);
  readonly showScanBtn = input(true);
  readonly showCouponId = input(false);
  readonly disabled = input(false);
  readonly expanded = input(false);

  readonly redeemClicked = output<Offer | Reward>();
  /** Only on the older pages, where the host opens the detail page. */
  readonly clickedEvent = output<RewardChoice>();

  protected readonly context = inject(MemberContext);
  private readonly routingService = inject(RoutingService);
  private readonly isClassic = inject(REWARD_BUILD) === 'classic';
  private readonly navParams = new NavParams(this.routingService.getAuxInput(), inject(ActivatedRoute));
  private readonly highlightNewOfferId: unknown = this.isClassic ? undefined : this.navParams.get('new');
  private readonly couponUse = new CouponUse(this.navParams);

  protected readonly ownOffer = computed(() => {
    const offer = this.offer();
    return offer ? Data.toData(Offer, copyOf(offer)) : undefined;
  });
  protected readonly ownReward = computed(() => {
    const reward = this.reward();
    if (this.offer()) return this.ownOffer()?.reward;
    return reward ? Data.toData(Reward, copyOf(reward)) : undefined;
  });
  protected readonly isPast = computed(() => this.type() === 'used' || this.type() === 'expired');
  protected readonly isUsable = computed(() => this.isClassic || this.isSatisfied());
  protected readonly isNew = computed(
    () => !!this.highlightNewOfferId && String(this.highlightNewOfferId) === String(this.ownOffer()?.id),
  );

  constructor() {
    redrawWithApp();
  }

  protected get points(): number {
    return this.context.membership?.usablePoints ?? 0;
  }

  protected get progress(): number {
    const cost = this.ownReward()?.cost ?? 0;
    // Multiplied first: 100 * (290 / 1000) is a hair below 29.
    return cost > 0 ? Math.min(100, Math.trunc((100 * this.points) / cost)) : 100;
  }

  protected isMeetingRedeemCondition(): boolean {
    return canAfford(this.points, this.ownReward());
  }

  protected rewardNotStarted(): boolean {
    return startsLater(this.ownOffer());
  }

  protected clickCoupon(): void {
    this.couponUse.ask(this.ownOffer());
  }

  protected clickedRedeem(): void {
    const record = this.ownOffer() ?? this.ownReward();
    if (!this.context.isLimitedMember(true) && record) this.redeemClicked.emit(record);
  }

  protected rewardItemClick(): void {
    const choice = { offer: this.ownOffer(), reward: this.ownReward(), type: this.type() };
    if (this.isClassic) this.clickedEvent.emit(choice);
    else this.routingService.navigateModal(`crm/brand/${this.context.brandId}/reward/detail`, choice);
  }
}
