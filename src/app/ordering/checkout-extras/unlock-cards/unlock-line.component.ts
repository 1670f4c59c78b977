import { Component, inject, input, output } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import type { OrderItem } from '../../../model/items/order-item';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** An unlocked line by its main items; what was chosen beside them shows in the cart. */
@Component({
  selector: 'app-unlock-line',
  imports: [screenParts],
  host: { class: 'block' },
  template: `
    @for (item of line().groups[0]?.items; track $index) {
      @let name = item | i18n: context.userLang;
      <div class="flex min-h-8 items-center gap-3">
        <span class="center w-6 flex-none">
          @if (marker() === 'dot') {
            <span class="size-1.5 rounded-full bg-ink-soft"></span>
          } @else {
            <app-icon class="text-good" source="mat" name="check" size="18" />
          }
        </span>
        <span class="ui-row-text">
          {{ item.quantity * line().quantity }}x {{ name }}
          @if (line().modifiable) {
            <span class="whitespace-nowrap text-ink-soft"
              >({{ item.price | priceDisplay: true : context }})</span
            >
          }
        </span>
        @if (editable() && $first) {
          <button
            appIconButton="edit"
            class="-my-1 size-10 text-ink-soft"
            size="20"
            [label]="'byod.dialogs.unlock-dialog.edit-line' | translate: { name }"
            (throttleClick)="edit.emit()"
          ></button>
        }
        <span class="whitespace-nowrap">{{
          line().total * line().quantity | priceDisplay: true : context
        }}</span>
      </div>
    }
  `,
})
export class UnlockLineComponent {
  readonly line = input.required<OrderItem>();
  readonly marker = input<'check' | 'dot'>('check');
  readonly editable = input(false);
  readonly edit = output();

  protected readonly context = inject(AppContext);
}
