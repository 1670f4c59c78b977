import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { OrderManager } from '../../../engine/order/order-manager';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { type CustomTipData, InputCustomTipDialogComponent } from './input-custom-tip-dialog.component';
import type { TipChoice } from './tip-choice';
import type { TipOption } from './tip-options';

@Component({
  selector: 'app-tip-selector',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [screenParts],
  host: { class: 'block' },
  template: `
    @let tip = choice();
    @let title = 'pay.components.order-price-details.tipping' | translate;
    <p class="ui-money">
      <span>{{ title }}</span>
      <span>+ {{ tip.currentTips() | priceDisplay: true : context }}</span>
    </p>
    @if (tip.options.length) {
      <div class="pt-1 pb-3" role="group" [attr.aria-label]="title">
        <div class="ui-chips">
          @for (option of tip.options; track $index) {
            <button
              type="button"
              class="ui-chip flex-1 flex-col justify-center gap-0 px-2 whitespace-nowrap"
              [attr.aria-pressed]="tip.isChosen(option)"
              (click)="choose(option)"
            >
              @if (option.percentage) {
                {{ option.percentage }}%
                <span class="ui-note">{{ tip.amountOf(option) | priceDisplay: true : context }}</span>
              } @else if (option.value) {
                {{ option.value | priceDisplay: true : context }}
              } @else {
                {{ 'pay.components.order-price-details.no-tip' | translate }}
              }
            </button>
          }
        </div>
        @if (tip.policy.allowCustomTips) {
          <div class="mt-2 flex items-center gap-1">
            @if (tip.customAmount(); as value) {
              @let isChosen = tip.selectedTipType() === 'custom';
              <button
                type="button"
                class="ui-chip flex-1 justify-center"
                [attr.aria-pressed]="isChosen"
                (click)="choose({ value }, true)"
              >
                {{ 'pay.components.order-price-details.custom-tip' | translate }} -
                {{ value | priceDisplay: true : context }}
              </button>
              @if (isChosen) {
                <button
                  appIconButton="edit"
                  class="size-11"
                  label="buttons.change"
                  size="20"
                  (throttleClick)="customTip()"
                ></button>
              }
            } @else {
              <button type="button" class="ui-link min-h-8 text-sm" (throttleClick)="customTip()">
                {{ 'pay.components.order-price-details.add-custom-tip' | translate }}
              </button>
            }
          </div>
        }
      </div>
    }
  `,
})
export class TipSelectorComponent {
  readonly choice = input.required<TipChoice>();
  /** The tip that the order has. */
  readonly tips = input<number>();

  protected readonly context = inject(AppContext);
  private readonly dialogService = inject(DialogService);
  private readonly orderManager = inject(OrderManager);

  protected choose({ value, percentage }: TipOption, isCustom = false): void {
    this.orderManager.keepWishes({ tip: { value, percentage, isCustom } });
    this.choice().selectTip({ value, percentage }, isCustom ? 'custom' : 'premade');
  }

  protected customTip(): void {
    const choice = this.choice();
    const data: CustomTipData = {
      value: choice.customAmount() ?? this.tips(),
      precision: choice.policy.precision,
    };
    this.dialogService.openComponent<{ tip: number } | null>(
      InputCustomTipDialogComponent,
      data,
      { width: '90vw', maxWidth: '360px' },
      (answer) => answer && this.choose({ value: answer.tip }, true),
    );
  }
}
