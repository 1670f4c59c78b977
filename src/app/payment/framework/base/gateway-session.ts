import { DestroyRef, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { OrderManager } from '../../../engine/order/order-manager';
import { Order } from '../../../model/order/order';
import type { PaymentConfig } from '../../../model/order/payment';

/** Has the backend open a gateway's session for the order while the script loads. Made within the component's injection context. */
export class GatewaySession {
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly orderManager = inject(OrderManager);
  private readonly destroyRef = inject(DestroyRef);
  private showsOverlay = false;

  constructor() {
    this.destroyRef.onDestroy(() => this.hideOverlay());
  }

  /** Shows the overlay and leaves it on. Gives nothing when the guest has been told of a failure, or the component is gone. */
  async open<Answer, Script>(
    charge: PaymentConfig,
    loading: Promise<Script>,
    topUp?: object | null,
  ): Promise<{ answer?: Answer; script: Script } | undefined> {
    const order = this.orderManager.getOrder();
    const body = { ...(topUp ?? (order && Order.toOrderData(order))), charge };
    this.showsOverlay = true;
    this.dialogService.superloading(true);
    try {
      const request = this.dataService.postWithBody<Answer>('/api/v1/pay/config.json', body);
      const [envelope, script] = await Promise.all([firstValueFrom(request), loading]);
      return this.destroyRef.destroyed ? undefined : { answer: envelope?.data, script };
    } catch (error) {
      this.hideOverlay();
      if (!this.destroyRef.destroyed) this.dialogService.showError(error);
      return undefined;
    }
  }

  hideOverlay(): void {
    if (this.showsOverlay) this.dialogService.superloading(false);
    this.showsOverlay = false;
  }
}
