import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { QuantityStepperComponent } from '../../../ui/widgets/controls/quantity-stepper.component';

/**
 * The action bar of an item dialog: "Customize", quantity, price and the main button, whose label is the content. Content marked
 * `above` stands over them. Guests who only browse get "Customize" alone.
 */
@Component({
  selector: 'app-quantity-footer',
  imports: [QuantityStepperComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'contents' },
  template: `
    @if (canOrder || canCustomize()) {
      <footer class="ui-action-bar">
        <ng-content select="[above]" />
        <div class="flex gap-x-3 gap-y-2 mobile:flex-col">
          @if (canCustomize()) {
            <button
              type="button"
              class="ui-btn ui-btn-secondary px-4 only:grow"
              [class]="isCustomized() ? 'border-good text-good' : ''"
              (throttleClick)="customize.emit()"
            >
              {{ 'byod.dialogs.combo-dialog.customize' | translate }}
              @if (isCustomized()) {
                <app-icon source="mat" name="check" size="18" />
              } @else {
                <span class="size-2 flex-none rounded-full bg-bad"></span>
                <span class="sr-only">{{ 'byod.dialogs.all-modifiers-dialog.require' | translate }}</span>
              }
            </button>
          }
          @if (canOrder) {
            <div class="flex min-h-11 flex-none items-center justify-between gap-3 empty:hidden">
              @if (quantity(); as quantity) {
                <app-quantity-stepper
                  [value]="quantity"
                  [canMinus]="canMinus()"
                  [canPlus]="canPlus()"
                  (minus)="minus.emit()"
                  (plus)="plus.emit()"
                />
              }
              @if (amount() !== null) {
                <output class="ml-auto text-lg font-semibold whitespace-nowrap">{{
                  amount() | priceDisplay: true : context
                }}</output>
              }
            </div>
            <button
              type="button"
              class="ui-btn ui-btn-primary grow px-3"
              [class.ui-btn-muted]="isMuted()"
              (throttleClick)="add.emit()"
            >
              <ng-content />
            </button>
          }
        </div>
      </footer>
    }
  `,
})
export class QuantityFooterComponent {
  readonly canCustomize = input(false);
  /** No required modifier is missing. */
  readonly isCustomized = input(false);
  /** Without one there is no stepper. */
  readonly quantity = input<number | null>(null);
  readonly canMinus = input(true);
  readonly canPlus = input(true);
  /** The price of all units; none where the button's label holds it. */
  readonly amount = input<number | null>(null);
  /** The main button looks disabled, and still takes the tap. */
  readonly isMuted = input(false);
  readonly customize = output();
  readonly minus = output();
  readonly plus = output();
  readonly add = output();

  protected readonly context = inject(AppContext);
  protected readonly canOrder = !inject(OrderContext).viewMode;
}
