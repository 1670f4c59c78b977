/*
 * Runs a GCash payment in which the wallet pays between the posting of the order and the end of
 * the start. The charge leaves with a successCallback, and the posted answer comes back through it
 * and goes to the wallet. The result code then decides whether the start fails, nothing happens,
 * or the orders are fetched from the success address. The guest ends with the host or on the
 * order's page.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { PostedAnswer } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import type { PaymentFailed, PaymentStarted } from '../base/host-contract';
import { GuestInfoComponent } from '../guest/guest-info.component';
import { BaseMiniWalletComponent } from './base-mini-wallet.component';
import { tradeOutcome } from './mini-app.service';

/** GCash's mini-program. The start ends only when the wallet has paid the posted order, or has refused. */
@Component({
  selector: 'app-gcash-mini',
  imports: [GuestInfoComponent, TranslatePipe],
  template: `
    <h3 class="mb-3 text-sm font-semibold">{{ 'pay.components.gcash.mini-title' | translate }}</h3>
    <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
  `,
})
export default class GcashMiniComponent extends BaseMiniWalletComponent {
  startPayment(ok: PaymentStarted, fail: PaymentFailed): void {
    const charge = this.makeCharge();
    const pay = async (response: PostedAnswer) => {
      // An order that is already paid, or has no charge, does not open the wallet.
      if (response.data.paid || !response.charge) return;
      const result = await this.tradePay(response);
      const outcome = tradeOutcome(result);
      // A code such as 1234 is neither paid nor failed, so neither ok nor fail is called.
      if (outcome === 'failed') fail(result);
      if (outcome !== 'paid') return;
      const orders = await this.paySuccessHandler(response.charge.successUrl);
      // The money has moved: whatever is missing, the guest must not stay where they can pay again.
      if (orders?.[0]?.paid && this.payClickCallback && !this.destroyRef.destroyed)
        ok({ async: false, charge, ordersAfterServerVerify: orders });
      else this.goDetailHandle(response.data);
    };
    // With a payClickCallback, ok is kept back for the paid order.
    (this.payClickCallback ?? ok)({
      async: false,
      charge,
      successCallback: (response) => void pay(response),
    });
  }

  private async paySuccessHandler(successUrl: string | undefined): Promise<PlacedOrder[] | undefined> {
    if (!successUrl) return undefined;
    this.dialogService.superloading(true);
    const request = this.dataService.get<{ orders?: PlacedOrder[] } | null>(successUrl);
    // A failed request becomes null, so the overlay still comes off.
    const answer = await firstValueFrom(request).catch(() => null);
    this.dialogService.superloading(false);
    return answer?.orders;
  }
}
