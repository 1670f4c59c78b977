import { Component, DestroyRef, type OnDestroy, type OnInit, inject } from '@angular/core';
import { Observable, of } from 'rxjs';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { Data } from '../../../model/data';
import { Order } from '../../../model/order/order';
import { SecureFrameComponent } from '../../../payment/framework/cards/secure-frame.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { AfterPayment } from '../../after-payment';
import { outcomeOf } from './secure-outcome';

/** Time for the router to follow a step back. */
const AFTER_STEP = 300;
const paysAgain = /[?&]repayment=|\/retry-payment/;

/** The bank's 3-D Secure check of a posted order. */
@Component({
  selector: 'app-secure-verify-page',
  imports: [SecureFrameComponent, screenParts],
  host: { class: 'ui-page bg-surface', role: 'main', '(window:beforeunload)': 'beforeUnload()' },
  template: `
    @if (!canBrowerBack) {
      <!-- Where the line drops, the frame holds nothing that leads on. -->
      <header class="ui-top-bar">
        <button appIconButton="arrow_back_ios" label="buttons.back" (click)="backToCheckout()"></button>
        <h1>{{ 'byod.pages.checkout-page.payment' | translate }}</h1>
      </header>
      <app-secure-frame
        class="min-h-0 flex-1"
        [body]="body"
        [url]="url"
        (posted)="hear($event)"
        (refused)="refuse()"
      />
    } @else if (order) {
      <app-state kind="loading" />
    }
  `,
})
export default class SecureVerifyPageComponent extends BaseOrderPage implements OnInit, OnDestroy {
  protected readonly body = this.orderContext.threeSecureVerifyBody as string | null;
  /** Never from the query, which travels here from whatever link the guest came by. */
  protected readonly url = (history.state as { url?: string } | null)?.url;
  protected readonly order = this.orderContext.responsePostedOrderJson?.data;
  /** The check has ended. */
  protected canBrowerBack = false;

  private readonly afterPayment = inject(AfterPayment);
  private readonly destroyRef = inject(DestroyRef);
  private readonly opener = this.router.lastSuccessfulNavigation()?.finalUrl?.toString();
  /** The length of the history with this page as its last entry. Each page in the frame adds one. */
  private marker = 0;
  private withdrawQuestion?: () => void;

  override ngOnInit(): void {
    super.ngOnInit();
    this.marker = this.routingService.mark();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.orderContext.threeSecureVerifyBody = null;
    this.orderContext.clearResponsePostedOrderJson();
    // A page that pays an earlier order has given the cart its place back, and would now show the cart's sum.
    const { url } = this.router;
    if (this.order && url === this.opener && paysAgain.test(url))
      this.orderManager.standIn(Data.toData(Order, structuredClone(this.order)));
  }

  canDeactivate(): Observable<boolean> {
    if (this.canBrowerBack) return of(true);
    const hasSteppedBack = this.router.currentNavigation()?.trigger === 'popstate';
    return new Observable((answer) => {
      const decide = (leaves: boolean) => {
        if (answer.closed) return;
        if (!leaves && hasSteppedBack) this.renewHistoryEntry();
        answer.next(leaves);
        answer.complete();
      };
      const question = this.dialogService.showAlert(
        '',
        'pay.components.mpgs.mpgs-secure-verify.back-tips',
        (result) => decide(result === 'confirm'),
        true,
      );
      this.withdrawQuestion = () => decide(false);
      return () => question?.close();
    });
  }

  protected beforeUnload(): void {
    this.canDeactivate().subscribe();
  }

  protected hear(message: unknown): void {
    const outcome = outcomeOf(message);
    if (!outcome || this.canBrowerBack) return;
    this.withdrawQuestion?.();
    this.canBrowerBack = true;
    if (outcome === 'success') {
      if (this.order) this.afterPayment.goDetailHandle(this.order);
    } else if (outcome === 'failed')
      this.tellFailure('', 'pay.components.mpgs.credit-card-alert.payment-cancelled');
    else this.tellFailure(outcome.header, outcome.error, true);
  }

  protected refuse(): void {
    // The page is still being drawn.
    queueMicrotask(() => {
      this.canBrowerBack = true;
      this.tellFailure('', 'pay.gateway-unavailable');
    });
  }

  protected backToCheckout(): void {
    const { opener, router, routingService } = this;
    const isStillHere = () => !this.destroyRef.destroyed && !router.currentNavigation();
    // The browser's own button may have closed the alert.
    if (!isStillHere()) return;
    if (this.marker) routingService.backTo(this.marker - 1);
    else routingService.back();
    // Browsers stop counting at 50 entries; the step then falls short.
    routingService.afterStep(AFTER_STEP, () => {
      if (opener && isStillHere()) void router.navigateByUrl(opener, { replaceUrl: true });
    });
  }

  private tellFailure(title: string, message: string, isHtml = false): void {
    this.dialogService.showAlert(
      title,
      message,
      () => this.backToCheckout(),
      false,
      false,
      {},
      undefined,
      isHtml,
    );
  }

  /** The router would write this page's address over the checkout's entry, and a failed check could not return there. */
  private renewHistoryEntry(): void {
    this.routerLoc.go(this.router.url);
    this.marker = this.routingService.mark();
  }
}
