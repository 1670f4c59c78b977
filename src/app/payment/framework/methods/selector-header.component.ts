import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { PaymentDescriptor } from './payment-descriptor';
import { PaymentIconsComponent } from './payment-icons.component';

/** Above a list of payment methods: folds it, and names the choice while it is folded. */
@Component({
  selector: 'app-selector-header',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [NgTemplateOutlet, PaymentIconsComponent, screenParts],
  host: { class: 'block' },
  styleUrl: './unfold.css',
  template: `
    @if (expandable()) {
      <button
        type="button"
        class="expandable ui-row"
        [class]="heading() || !open() ? '' : 'min-h-11 py-0'"
        [attr.aria-expanded]="open()"
        (click)="toggled.emit()"
      >
        <ng-container [ngTemplateOutlet]="summary" />
        @if (!heading() && (open() || !method())) {
          <span class="ui-row-text text-ink-soft">{{ 'pay.choose-method' | translate }}</span>
        }
        <app-icon
          class="ml-auto transition-transform"
          source="mat"
          name="expand_more"
          [class.rotate-180]="open()"
        />
      </button>
    } @else if (heading() || method()?.name) {
      <div class="ui-row"><ng-container [ngTemplateOutlet]="summary" /></div>
    }

    <ng-template #summary>
      @if (heading()) {
        <span class="grow text-base font-semibold whitespace-nowrap">{{ heading() }}</span>
      }
      @let chosen = method();
      @if (chosen?.name && chosen && !open()) {
        <span class="flex min-w-0 items-center gap-3" animate.enter="fading-in">
          <app-payment-icons [names]="chosen.iconName" />
          <span
            >{{ 'payments.' + chosen.name | translate }}
            {{ chosen.label && subPayment() ? '(' + subPayment() + ')' : '' }}</span
          >
        </span>
      }
    </ng-template>
  `,
})
export class SelectorHeaderComponent {
  readonly heading = input('');
  readonly method = input<PaymentDescriptor | null>();
  readonly subPayment = input<string | null>();
  readonly expandable = input(false);
  readonly open = input(false);
  readonly toggled = output();
}
