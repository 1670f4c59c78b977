import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type PaymentDescriptor, isSamePayment } from './payment-descriptor';
import { PaymentIconsComponent } from './payment-icons.component';
import { SelectorBase } from './selector-base';
import { SelectorHeaderComponent } from './selector-header.component';

/** The payment methods as large boxes, which fold away after each complete choice. */
@Component({
  selector: 'app-payment-selector-with-big-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [TranslatePipe, PaymentIconsComponent, SelectorHeaderComponent],
  styleUrl: './unfold.css',
  // The name stays readable: the box can still be chosen.
  styles: '.passed-over app-payment-icons { opacity: 0.5 }',
  template: `
    @let title = 'byod.pages.checkout-page.payment-method' | translate;
    @let pending = pendingEntry();
    <app-selector-header
      [heading]="title"
      [method]="selectedConfig()"
      [subPayment]="selectedSubPayment()"
      [expandable]="canSelectPayment()"
      [open]="isOpen()"
      (toggled)="expansionClicked()"
    />
    @if (isOpen()) {
      <div class="pb-4" animate.enter="unfolding" animate.leave="folding">
        <div class="ui-chips justify-center" role="group" [attr.aria-label]="title">
          @for (entry of supportedConfigs(); track $index) {
            <button
              type="button"
              [class]="box"
              [class.passed-over]="pending?.id && entry.id !== pending?.id"
              [attr.aria-pressed]="isSamePayment(entry, pending)"
              (click)="paymentSelect(entry)"
            >
              <app-payment-icons class="max-w-full" [names]="entry.iconName" [height]="36" />
              {{ 'payments.' + entry.name | translate }}
            </button>
          }
        </div>
        @if (pending?.label && pending) {
          <hr class="my-4 border-line" />
          <div
            class="ui-chips justify-center"
            role="group"
            [attr.aria-label]="'payments.' + pending.name | translate"
          >
            @for (name of getSubPaymentLabel(pending); track $index) {
              <button
                type="button"
                [class]="box"
                [class.passed-over]="chosenSubPayment() && name !== chosenSubPayment()"
                [attr.aria-pressed]="name === chosenSubPayment()"
                (click)="subPaymentSelect(pending, name)"
              >
                <app-payment-icons class="max-w-full" [names]="pending.iconName" [height]="36" />
                {{ name }}
              </button>
            }
          </div>
        }
      </div>
    }
  `,
})
export class PaymentSelectorWithBigIconComponent extends SelectorBase {
  protected readonly box =
    'ui-chip min-h-24 w-24 flex-col gap-2 px-2 py-3 text-xs not-mobile:min-h-30 not-mobile:w-32 not-mobile:text-sm';
  protected readonly isSamePayment = isSamePayment;
  /** The page's own choice often comes after the start, with the list. */
  protected readonly pendingEntry = computed(() => this.tempSelectedConfig() ?? this.selectedConfig());
  /** That of another method does not count for the one that was tapped. */
  protected readonly chosenSubPayment = computed(() =>
    isSamePayment(this.pendingEntry(), this.selectedConfig()) ? this.selectedSubPayment() : null,
  );

  canSelectPayment(): boolean {
    return this.offersChoice(this.pendingEntry());
  }

  protected paymentSelect(entry: PaymentDescriptor): void {
    this.tempSelectedConfig.set(entry);
    if (entry.label) return;
    this.selected.emit(entry);
    this.expansionChanged.emit(false);
    this.subPaymentSelected.emit(null);
  }

  protected subPaymentSelect(entry: PaymentDescriptor, name: string): void {
    this.selected.emit(entry);
    this.subPaymentSelected.emit(name);
    this.expansionChanged.emit(false);
  }
}
