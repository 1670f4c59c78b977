import { Component, ElementRef, type OnChanges, inject, input, viewChild } from '@angular/core';
import { SettingManager } from '../../../core/config/setting-manager';
import { PaymentMethodHostDirective } from '../../../payment/framework/base/payment-method-host.directive';
import { PaymentSelectorWithBigIconComponent } from '../../../payment/framework/methods/payment-selector-with-big-icon.component';
import { PaymentSelectorComponent } from '../../../payment/framework/methods/payment-selector.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { PaymentHost } from '../payment-host/payment-host';
import { CheckoutState } from '../state/checkout-state';

/**
 * The layer in which the guest chooses how to pay. It covers all below the top bar. Closed, it is only invisible: the payment component
 * lives in it with the card that was typed, and a gateway's frames need their size.
 */
@Component({
  selector: 'app-payment-step',
  imports: [
    PaymentMethodHostDirective,
    PaymentSelectorComponent,
    PaymentSelectorWithBigIconComponent,
    screenParts,
  ],
  host: {
    class: 'ui-page inset-0 z-10 not-desktop:bg-surface desktop:bg-page desktop:pb-4',
    '[class]': "open() && state.isDesktop ? 'relative' : 'absolute'",
    '[class.invisible]': '!open()',
    '[class.opacity-0]': '!open()',
    '[inert]': '!open()',
  },
  templateUrl: './payment-step.component.html',
})
export class PaymentStepComponent implements OnChanges {
  readonly open = input.required<boolean>();

  protected readonly state = inject(CheckoutState);
  protected readonly host = inject(PaymentHost);
  protected readonly settingManager = inject(SettingManager);

  private readonly paymentMethodHost = viewChild(PaymentMethodHostDirective);
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private opener: HTMLElement | null = null;

  constructor() {
    this.host.paymentMethodHost = () => this.paymentMethodHost()?.viewContainerRef;
  }

  /** The keyboard and screen readers come along into the layer, and back to where they were. */
  ngOnChanges(): void {
    if (this.open()) this.opener = document.activeElement as HTMLElement | null;
    const target = this.open() ? this.heading()?.nativeElement : this.opener;
    setTimeout(() => {
      // "Place Order" may have led here for a field of the chosen method.
      const wrong = this.open() && this.element.querySelector<HTMLElement>('input.ng-invalid.ng-touched');
      if (wrong) wrong.focus();
      // On a desktop the layer scrolls with the page, and would open in its middle.
      else target?.focus({ preventScroll: !this.state.isDesktop });
    });
  }
}
