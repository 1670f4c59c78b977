import { Component, type OnInit, inject } from '@angular/core';
import { type AdyenDialogInput, AdyenService } from '../../../payment/gateways/adyen/adyen.service';
import { BasePage } from '../../../ui/bases/base-page';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { AdyenNativeComponent } from './adyen-native.component';

/** The dialog around Adyen's drop-in. */
@Component({
  selector: 'app-adyen-payment-dialog',
  imports: [AdyenNativeComponent, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar
      [title]="'payments.adyen' | translate"
      [back]="false"
      [close]="adyenService.adyenShowBackIcon()"
    />
    @if (input) {
      <app-adyen-native
        class="ui-body px-4 pb-4"
        [paymentConfig]="input.paymentConfig"
        [postOrder]="input.postOrder"
        [dialogService_]="input.dialogService"
      />
    }
  `,
})
export default class AdyenPaymentDialogComponent extends BasePage implements OnInit {
  protected readonly adyenService = inject(AdyenService);
  protected readonly input = this.routingService.getAuxInput<AdyenDialogInput>();

  override ngOnInit(): void {
    super.ngOnInit();
    this.adyenService.adyenShowBackIcon.set(true);
  }
}
