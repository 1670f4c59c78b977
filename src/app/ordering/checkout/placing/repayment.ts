import { Injectable, type OnDestroy, inject } from '@angular/core';
import { ConfigService } from '../../../core/config/config.service';
import type { PaymentStartResult } from '../../../payment/framework/base/host-contract';
import { PaymentHost } from '../payment-host/payment-host';
import { OrderPosting } from '../posting/order-posting';
import { CheckoutState } from '../state/checkout-state';
import { OrderBody } from '../state/order-body';
import { OrderChecks } from './order-checks';
import { PayStep } from './pay-step';

/** A new payment for an order whose first one has failed. The order itself stays as it is. */
@Injectable()
export class Repayment implements OnDestroy {
  private readonly state = inject(CheckoutState);
  private readonly orderBody = inject(OrderBody);
  private readonly checks = inject(OrderChecks);
  private readonly paymentHost = inject(PaymentHost);
  private readonly payStep = inject(PayStep);
  private readonly posting = inject(OrderPosting);
  private readonly configService = inject(ConfigService);

  checkRepaymentButtonDisable(): boolean {
    return !this.state.paymentInstance?.isValid();
  }

  repaymentClicked(): void {
    this.paymentHost.noticeTap();
    if (this.state.postingOrder || !this.checks.validateGuestInfo() || !this.payStep.completedComponent())
      return;
    this.payStep.showOverlay();
    this.payStep.startPayment((result) => {
      if (result.charge && !result.ordersAfterServerVerify) this.placeRepaymentOrder(result);
    });
  }

  placeRepaymentOrder(result: PaymentStartResult): void {
    const orderId = encodeURIComponent(this.state.repaymentOrderId ?? '');
    const body = { charge: this.orderBody.chargeOf(result), deviceId: this.configService.getDeviceId() };
    this.posting.charges.post(`/api/v1/menu/reprocesspayment.json?orderId=${orderId}`, body, result);
  }

  ngOnDestroy(): void {
    if (this.state.repaymentMode) this.state.orderManager.endStandIn();
  }
}
