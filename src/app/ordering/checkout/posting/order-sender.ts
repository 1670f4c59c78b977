import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import type { PostedAnswer } from '../../../model/order/payment';
import { replyOf } from '../calculation/calculation-failure';
import { CheckoutState } from '../state/checkout-state';

/** An answer without an order says why there is none. */
export interface PostAnswer extends Partial<PostedAnswer> {
  message?: string;
  error?: string;
}

/** The body of a refused post; empty when the backend was not reached. */
export interface Refusal {
  message?: string;
  summary?: string;
  errorCode?: number | string;
}

interface Outcomes {
  answered(answer: PostAnswer): void;
  failed(refusal: Refusal, error: unknown): void;
}

export const ORDER_ADDRESS = '/api/v1/menu/order.json?errorFormat=json';

/** What the posts of the checkout have in common: the overlay, the closed way back, and the words for a failure. */
@Injectable()
export class OrderSender {
  private readonly state = inject(CheckoutState);
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly translate = inject(TranslateService);

  /** Never cancelled, not even by the end of the page: the order may exist already. */
  send(address: string, body: object, { answered, failed }: Outcomes): void {
    const end = () => {
      // First, or the leave guard would refuse the way to the order's page.
      this.state.postingOrder = false;
      this.dialogService.superloading(false);
    };
    this.state.postingOrder = true;
    this.dialogService.superloading(true);
    this.dataService.postWithBody(address, body).subscribe({
      next: (answer) => {
        end();
        answered((answer ?? {}) as PostAnswer);
      },
      error: (error: unknown) => {
        end();
        failed(replyOf(error), error);
      },
    });
  }

  /** There is one overlay for all, and a post or a calculation that is out still needs it. */
  releaseOverlay(): void {
    this.dialogService.superloading(this.state.postingOrder || this.state.calingOrder);
  }

  showRefusal({ message, summary, errorCode }: Refusal = {}): void {
    const title = this.translate.instant('byod.pages.checkout-page.payment-failed');
    const text =
      [message, summary].filter(Boolean).join('. ') ||
      this.translate.instant('byod.pages.checkout-page.network-error');
    this.dialogService.showAlert(title, text, null, false, false, {}, errorCode?.toString());
  }

  showMissingOrder({ message = '', error = '' }: PostAnswer): void {
    if (message || error) this.dialogService.showAlert(message, error);
    else this.showRefusal();
  }
}
