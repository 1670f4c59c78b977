import { Component, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, map, skip } from 'rxjs';
import { isOpen, readPosts, writePosts } from '../../../core/storage/posts';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { ownerIdOf } from '../../../model/member/member';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { PendingOrderGuard } from '../../checkout/pending-order.guard';
import { AfterPayment } from '../../after-payment';
import { type PendingParams, PendingPaymentComponent } from './pending-payment.component';

/** The order is posted, and the guest pays it in another app: by a code or a transfer. */
@Component({
  selector: 'app-order-pending-page',
  imports: [AppNavBarComponent, PendingPaymentComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './order-pending-page.component.html',
})
export default class OrderPendingPageComponent extends BaseOrderPage implements OnInit {
  protected readonly postOrderJson =
    this.orderContext.responsePostedOrderJson ?? inject(PendingOrderGuard).answer;
  /** Never from the query: it travels here from whatever link the guest came by, and would decide who gets the money. */
  protected readonly params: PendingParams = { ...history.state };
  protected readonly hideBackBtn = !!this.params.isShowPaynowQrcode;
  protected isPaid = false;

  protected readonly afterPayment = inject(AfterPayment);

  constructor() {
    super();
    // Another member: it isn't theirs to pay, and the backend wouldn't tell them when it is paid.
    this.memberContext
      .listen('member')
      .pipe(map(ownerIdOf), filter(Boolean), distinctUntilChanged(), skip(1), takeUntilDestroyed())
      .subscribe(() => this.routingService.back());
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.keepCharge();
    this.noteCode();
    this.orderContext.clearResponsePostedOrderJson();
    this.orderContext.clearCheckoutPageHandleParams();
  }

  /** The tab may be dropped while its guest pays in another app. Other charges hold secrets, and their codes need none of it. */
  private keepCharge(): void {
    const { data, charge } = this.postOrderJson ?? {};
    if (!charge || !(this.params.isXenditDetail || this.params.isShowPaymeQrcode)) return;
    const { chargeAmount } = data ?? {};
    history.replaceState({ shownAt: Date.now(), ...history.state, charge, chargeAmount }, '');
  }

  /** Who has closed the tab comes back in another, which knows nothing of this page. */
  private noteCode(): void {
    const { id } = this.postOrderJson?.data ?? {};
    const code = history.state as object;
    if (id)
      writePosts(readPosts().map((post) => (post.id === id && isOpen(post) ? { ...post, code } : post)));
  }

  protected goOn(order: PlacedOrder): void {
    this.isPaid = true;
    this.afterPayment.goDetailHandle(order);
  }
}
