import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize } from 'rxjs';
import { EwalletService } from '../../core/member/ewallet.service';
import { Data } from '../../model/data';
import { randomUuid } from '../../model/random-uuid';
import { RoundingHelper } from '../../model/rounding-helper';
import { Store } from '../../model/store/store';
import { NumberDisplayPipe } from '../../ui/formatters/number-display.pipe';
import { screenParts } from '../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../shell/base-crm-page';
import { TitleBarComponent } from '../shell/title-bar.component';
import type { CustomAmountResult } from './ewallet-custom-amount.component';
import type { TopUpItem } from './top-up-order';
import { WalletAmountComponent } from './wallet-amount.component';

const amountDialog = {
  load: () => import('./ewallet-custom-amount.component').then((m) => m.EwalletCustomAmountComponent),
};

/** The choice of how much to put into the wallet. It is kept while the checkout shows. */
@Component({
  selector: 'app-ewallet-top-up-page',
  imports: [NumberDisplayPipe, TitleBarComponent, WalletAmountComponent, screenParts],
  host: { class: 'ui-page bg-surface' },
  templateUrl: './ewallet-top-up-page.component.html',
})
export default class EwalletTopUpPageComponent extends BaseCrmPage implements OnInit {
  protected readonly ewalletService = inject(EwalletService);
  protected currentTopUpItemId?: TopUpItem['id'];
  protected customTopUpItem?: TopUpItem;
  protected isShowCustomInput = false;
  protected hasFailed = false;

  private readonly destroyRef = inject(DestroyRef);
  private ewalletItems: TopUpItem[] = [];
  private isAsking = false;

  protected get displayTopUpItems(): TopUpItem[] {
    return this.ewalletItems.concat(this.customTopUpItem ?? []);
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.initData();
  }

  protected initData(): void {
    const { ewalletService } = this;
    ewalletService.setVirtualStoreId(this.context.crm?.ecreditStoreId);
    if (!ewalletService.getVirtualStoreId())
      return this.turnAway('crm.ewallet.ewallet-top-up-page.no-virtual-store');
    this.hasFailed = false;
    this.superloading(true);
    ewalletService
      .getVirtualStore()
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.superloading(false)),
      )
      .subscribe({
        next: (answer) => answer?.data && this.offer(Data.toData(Store, answer.data)),
        error: (error: unknown) => {
          this.hasFailed = true;
          this.showError(error);
        },
      });
  }

  protected getTopUpBalance({ price }: TopUpItem): number {
    return RoundingHelper.sum([this.ewalletService.getDisplayEwalletNumber(), price]);
  }

  protected customAmountClick(): void {
    if (this.isAsking) return;
    this.isAsking = true;
    this.dialogService
      .openComponent<CustomAmountResult>(amountDialog, { showCancel: true }, { width: '360px' })
      .afterClosed()
      .pipe(finalize(() => (this.isAsking = false)))
      .subscribe((result) => {
        if (typeof result !== 'object' || !result?.customAmount) return;
        const item = { id: randomUuid().replaceAll('-', ''), price: Number(result.customAmount) };
        this.customTopUpItem = item;
        if (item.price) this.currentTopUpItemId = item.id;
      });
  }

  protected topUpContinueClick(topUpItem: TopUpItem): void {
    this.ewalletService.setEwalletTopUpItem(topUpItem);
    this.routingService.goEwalletCheckoutPage({ topUpItem });
  }

  private offer(store: Store): void {
    const { ewalletService } = this;
    const { menu } = store;
    ewalletService.setVirtualStore(store);
    ewalletService.setEwalletGroupId(menu?.ecredit?.groupIds?.[0]);
    ewalletService.setEcreditPolicy(ewalletService.virtualStore?.crm?.ecreditPolicy);
    this.isShowCustomInput = !!ewalletService.ecreditPolicy?.allowFreeInput;
    if (!ewalletService.getEcreditRatio())
      this.showAlert('', 'please set the smallestCurrencyUnit of virtualStore for topUp.');
    if (!menu?.groups) return;
    this.ewalletItems =
      menu.groups.find(({ id }) => String(id) === String(ewalletService.ewalletGroupId))?.items ?? [];
    this.currentTopUpItemId = this.ewalletItems[0]?.id;
    if (!this.ewalletItems.length) this.turnAway('crm.ewallet.ewallet-top-up-page.top-up-unavailable');
  }

  private turnAway(reason: string): void {
    // The browser's back button closes the alert too, and has then taken the step already.
    const leave = () => this.destroyRef.destroyed || this.back();
    this.showAlert('', reason, leave, false, true);
  }
}
