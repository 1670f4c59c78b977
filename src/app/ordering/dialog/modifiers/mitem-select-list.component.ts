/*
 * Draws the blocks that the base computes, with one button for each modifier. A tap goes through
 * `pick`, the host changes its builder while the output is being emitted, and the base then
 * recomputes the blocks, so the rows hold no state themselves. A dimmed row is marked with
 * `aria-disabled`, which doesn't stop clicks; refusing them is left to `pick` and the host. The
 * minus button lies beside the row's button, not inside it, so that its tap isn't also a pick, and
 * it hands over the row so that the focus has somewhere to go.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { chosenPrice } from '../../../model/items/line-total';
import { dishParts } from '../widgets/dish-parts';
import { BaseModifierItemSelectComponent, type ModifierEntry } from './base-modifier-item-select';
import { ModifierMinusComponent } from './modifier-minus.component';

/** The modifiers of one group as rows. */
@Component({
  selector: 'app-mitem-select-list',
  imports: [ModifierMinusComponent, dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @for (block of blocks(); track $index) {
      @if (block.title) {
        <h3 class="pt-3 pb-1 text-xs font-semibold text-ink-soft">{{ block.title }}</h3>
      }
      <ul>
        @for (entry of block.entries; track entry.modifier.id) {
          @let modifier = entry.modifier;
          @let name = entry.absent ?? modifier | i18n: context.userLang;
          @let hasPanel = entry.isCounted && entry.quantity > 0;
          <li class="relative">
            <button
              #row
              type="button"
              class="ui-row ui-choice"
              [class.ui-dim]="entry.isDisabled"
              [class.text-ink-soft]="entry.isMuted"
              [attr.aria-pressed]="entry.isSelected"
              [attr.aria-disabled]="entry.isDisabled || null"
              (click)="pick(modifier)"
            >
              <span class="ui-row-text">
                {{ name }}
                @if (entry.shortage) {
                  <span class="ui-note">{{
                    'byod.components.mg-item-list.' + entry.shortage | translate
                  }}</span>
                }
              </span>
              @if (priceOf(entry); as price) {
                <span class="flex-none font-normal text-ink-soft"
                  >+{{ price | priceDisplay: true : context }}</span
                >
              }
              @if (hasPanel) {
                <span class="flex w-32 flex-none items-center pl-8">
                  <span class="w-16 truncate text-center">
                    @if (entry.quantity === modifier.baseQty) {
                      {{ 'byod.components.mitem-select-list.regular' | translate }}
                    } @else {
                      x{{ entry.quantity - modifier.baseQty }}
                    }
                  </span>
                  <span class="center brand-fill size-8 rounded-full">
                    <app-icon source="mat" name="add" size="20" />
                  </span>
                </span>
              } @else {
                <app-icon source="mat" name="check" size="24" [class.invisible]="!entry.isSelected" />
              }
            </button>
            @if (hasPanel && entry.canMinus) {
              <app-modifier-minus class="right-24" [name]="name" (minus)="takeOff(modifier, row)" />
            }
          </li>
        }
      </ul>
    }
  `,
})
export class MitemSelectListComponent extends BaseModifierItemSelectComponent {
  /** An included modifier shows what its further units cost, any other the price of one. */
  protected priceOf({ modifier, quantity }: ModifierEntry): number {
    return modifier.baseQty > 0
      ? Math.max(chosenPrice(modifier, quantity, this.mdBuilder()?.store.currency), 0)
      : modifier.price;
  }
}
