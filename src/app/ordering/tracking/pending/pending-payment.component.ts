import { Component, type OnInit, inject, input, output } from '@angular/core';
import { FirestoreService } from '../../../core/realtime/firestore.service';
import type { PostedAnswer, QrCodeParams } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { OrderFollower } from '../order-follower';
import { PagePresence } from '../page-presence';
import { failedStatus } from '../status/order-state';
import { OrderPaynowQrcodeComponent } from './order-paynow-qrcode.component';
import { OrderQrcodeComponent } from './order-qrcode.component';
import { PaymeOrderQrcodeComponent } from './payme-order-qrcode.component';
import { XenditDetailComponent } from './xendit-detail.component';

export type PendingParams = QrCodeParams & { isXenditDetail?: boolean };

/** Shows the code or the account with which a posted order is paid in another app, and waits for the money. */
@Component({
  selector: 'app-pending-payment',
  imports: [
    OrderPaynowQrcodeComponent,
    OrderQrcodeComponent,
    PaymeOrderQrcodeComponent,
    XenditDetailComponent,
  ],
  providers: [OrderFollower, PagePresence],
  host: { class: 'contents' },
  template: `
    @let code = params();
    @if (code.isShowStandardQrcode) {
      <app-order-qrcode [qrData]="code.qrData" [title]="code.qrCodeTitle" />
    }
    @if (code.isShowPaymeQrcode) {
      <app-payme-order-qrcode
        [qrData]="code.qrData"
        [title]="code.qrCodeTitle"
        [order]="answer()?.data"
        [charge]="answer()?.charge"
      />
    }
    @if (code.isShowPaynowQrcode) {
      <app-order-paynow-qrcode
        qrcodeElId="paynowQrcode"
        [qrData]="code.qrData"
        [qrCodeLogo]="code.qrCodeLogo"
      />
    }
    @if (code.isXenditDetail) {
      <app-xendit-detail [postOrderJson]="answer()" />
    }
  `,
})
export class PendingPaymentComponent implements OnInit {
  /** Its order is followed from the start; a later one is not. */
  readonly answer = input<PostedAnswer | null>();
  readonly params = input.required<PendingParams>();
  readonly paid = output<PlacedOrder>();
  /** The payment was declined or has run out, or the order was cancelled: the code is worth nothing any more. */
  readonly failed = output<PlacedOrder>();

  private readonly firestoreService = inject(FirestoreService);
  private readonly follower = inject(OrderFollower);
  private isOver = false;

  ngOnInit(): void {
    const order = this.answer()?.data;
    if (order) this.follow(order);
  }

  private follow(order: PlacedOrder): void {
    let { status: before } = order;
    this.follower.listenRealtime(order, () => {
      const { paid, status, statusUrl } = order;
      const hasFailed = failedStatus.includes(status ?? '');
      if (this.isOver) return;
      if (paid || (hasFailed && status !== before)) {
        this.isOver = true;
        this.follower.stop();
        return (paid ? this.paid : this.failed).emit(order);
      }
      before = status;
      // An order that is paid again may keep the status of its first payment for a while, and polling ends there.
      if (hasFailed && this.firestoreService.isPolled(statusUrl)) this.follow(order);
    });
  }
}
