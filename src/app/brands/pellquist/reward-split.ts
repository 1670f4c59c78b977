import { inject } from '@angular/core';
import type { Subscription } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { MemberContext } from '../../core/context/member-context';
import { type MemberOffer, filterRewards } from '../../crm/home/member/member-refresh';
import { ClassicDataService } from '../../ui/services/classic/classic-data.service';

export type ModeOffer = MemberOffer & { reward?: { discount?: { modes?: string[] } } };

/** The member's offers, parted into those that fit the home's order mode and the others. */
export class RewardSplit {
  activeRewards: ModeOffer[] = [];
  notMeetingConditionsRewards: ModeOffer[] = [];
  isRewardLoading = false;

  private readonly context = inject(MemberContext);
  private readonly dataService = inject(ClassicDataService);
  private readonly lastestCouponOnTop = inject(SettingManager).get('crm.lastestCouponOnTop', false);
  private request?: Subscription;

  constructor(private readonly fits: (offer: ModeOffer) => boolean) {}

  /** A failure leaves the lists as they are. */
  fetchRewards(): void {
    if (!this.context.isMember()) return;
    const { member, brandId } = this.context;
    this.request?.unsubscribe();
    this.isRewardLoading = true;
    this.request = this.dataService.get<ModeOffer[] | null>('/api/v1/crm/offer.json', { brandId }).subscribe({
      next: (offers) => {
        this.isRewardLoading = false;
        if (this.context.isCurrent(member)) this.take(offers ?? []);
      },
      error: () => (this.isRewardLoading = false),
    });
  }

  /** The next member must not see them, should the request for their own fail. */
  forget(): void {
    this.activeRewards = [];
    this.notMeetingConditionsRewards = [];
  }

  private take(offers: ModeOffer[]): void {
    this.activeRewards = filterRewards(offers.filter(this.fits), this.lastestCouponOnTop);
    this.notMeetingConditionsRewards = filterRewards(offers, false).filter((offer) => !this.fits(offer));
    this.context.setAvailableRewards(this.activeRewards);
  }
}
