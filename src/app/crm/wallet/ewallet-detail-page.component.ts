import { Component, type OnDestroy, type OnInit, inject } from '@angular/core';
import { type Subscription, distinctUntilChanged, finalize, map, skip, switchMap, tap } from 'rxjs';
import { EwalletService } from '../../core/member/ewallet.service';
import { currentTimeString } from '../../model/written-times';
import { NearEndDirective } from '../../ui/behaviours/near-end.directive';
import { ownDateText } from '../../ui/formatters/date-text';
import { screenParts } from '../../ui/widgets/screen-parts';
import { renewMember } from '../home/member/member-renewal';
import { BaseCrmPage } from '../shell/base-crm-page';
import { forEachMember } from '../shell/member-arrival';
import { TitleBarComponent } from '../shell/title-bar.component';
import { WalletAmountComponent } from './wallet-amount.component';

interface Movement {
  create: number | string;
  /** "add" puts money in; all else takes it out. */
  subtype?: string;
  /** How it was paid. */
  details?: string;
  currencySign?: string;
  amountForDisplay?: string;
  amount?: number;
}

/** Rows drawn at a time. */
const PORTION = 30;

/** The member's credit and its movements. */
@Component({
  selector: 'app-ewallet-detail-page',
  imports: [NearEndDirective, TitleBarComponent, WalletAmountComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './ewallet-detail-page.component.html',
})
export default class EwalletDetailPageComponent extends BaseCrmPage implements OnInit, OnDestroy {
  protected readonly ewalletService = inject(EwalletService);
  protected readonly activityDateFormat = 'MM/dd/yyyy';
  /** None until the backend has answered. */
  protected memberActivities?: Movement[];
  protected lastUpdateTime = '';
  protected shown = PORTION;

  private request?: Subscription;
  private balanceChanges?: Subscription;

  constructor() {
    super();
    forEachMember(0, () => {
      this.request?.unsubscribe();
      this.memberActivities = undefined;
      if (this.context.isMember()) this.getMemberActivity();
    });
    // With another balance the movements follow.
    renewMember(() => ({ brandId: this.context.brand?.id }));
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // As a page of its own it stays beneath the top-up.
    this.balanceChanges = this.context
      .listen('member')
      .pipe(
        map(() => this.ewalletService.getMemberEwallectTotal()),
        distinctUntilChanged(),
        skip(1),
      )
      .subscribe(() => this.context.isMember() && this.refreshClicked());
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.request?.unsubscribe();
    this.balanceChanges?.unsubscribe();
  }

  protected refreshClicked(): void {
    if (this.request?.closed) this.getMemberActivity();
  }

  protected showMore(): void {
    this.shown += PORTION;
  }

  protected ewalletOperateClicked(value: 'topUp' | 'payInStore'): void {
    if (value === 'topUp') this.routingService.goEwalletTopUpPage();
    else this.routingService.goEwalletTopUpStatusPage();
  }

  protected dateOf({ create }: Movement, pattern: string): string {
    return ownDateText(create, pattern, this.context.userLang);
  }

  /** A kind of deduction without a text of its own is a payment. */
  protected titleOf({ subtype }: Movement): string {
    const key = `crm.ewallet.ewallet-detail-page.${subtype}`;
    const text: string = this.t.instant(key);
    return text === key ? this.t.instant('crm.ewallet.ewallet-detail-page.deduct') : text;
  }

  protected getMembeActivityDetailsTranslations({ details }: Movement): string | undefined {
    const text: unknown = details && this.t.instant(`payments.${details}`);
    return typeof text === 'string' && !text.includes('payments.') ? text : details;
  }

  private getMemberActivity(): void {
    const { brand } = this.context;
    const fields = {
      brandId: brand?.id,
      types: 'ecredit',
      groupId: brand?.['groupId'] as number | undefined,
    };
    this.superloading(true);
    this.request = this.dataService
      .postWithParams<Movement[] | null>('/api/v1/crm/activity.json', fields)
      .pipe(
        // A top-up may have come in since the balance was read: both show together, or the movements beside the balance of the last time.
        switchMap((movements) => {
          const show = () => (this.memberActivities = movements ?? []);
          return this.memberContextManager
            .refreshMember({ brandId: brand?.id })
            .pipe(tap({ next: show, error: show }));
        }),
        finalize(() => this.superloading(false)),
      )
      .subscribe({
        next: () => (this.lastUpdateTime = currentTimeString()),
        error: (error: unknown) => this.showError(error),
      });
  }
}
