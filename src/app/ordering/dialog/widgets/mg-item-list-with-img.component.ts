import { ChangeDetectionStrategy, Component } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseItemGroupListComponent } from './base-item-group-list';
import { ChoiceCountComponent } from './choice-count.component';
import { ChoiceRowComponent } from './choice-row.component';
import { ModifierButtonComponent } from './modifier-button.component';

/** A set's group as a list with pictures. Its host gives it 16 px at the sides. */
@Component({
  selector: 'app-mg-item-list-with-img',
  imports: [ChoiceCountComponent, ChoiceRowComponent, ModifierButtonComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @if (offersNoNeed()) {
      <label class="ui-row ui-choice">
        <span class="sr-only">Select an option</span>
        <span class="ui-row-text">{{ 'byod.components.mg-item-list.no-need' | translate }}</span>
        <input class="mr-0.5" type="radio" [checked]="isNoNeed()" (change)="clickedNoNeed.emit()" />
      </label>
    }
    @for (row of rows(); track row.item.id) {
      @let item = row.item;
      <app-choice-row [row]="row" [showsPrice]="showsPrice(item)" (tapped)="tap(row)">
        <span lead class="w-16 flex-none" [class.ui-dim]="row.isItemCanNotBeSelected || row.shortage">
          <app-img class="rounded-md" background="var(--sunken)" [content]="item" [src]="fallbackImage()" />
        </span>
        @if (row.isCurrentItemHasModifier && row.quantity && showsPrice(item)) {
          <app-modifier-button
            note
            [isCompleted]="!unfinished().has(item.id)"
            (pressed)="showItemModifiers(item)"
          >
            {{ 'byod.components.cart.special-request' | translate }}
          </app-modifier-button>
        }
        @if (group().repeat) {
          <app-choice-count
            class="-mr-1.5 -ml-2 transition-[translate,opacity,visibility] duration-500"
            mark="add_circle_outline"
            prefix="x"
            [class]="row.quantity ? '' : 'invisible translate-x-full opacity-0'"
            [choice]="row"
            (minus)="minusClicked.emit(item)"
          />
        } @else {
          <app-icon source="mat" [name]="row.quantity ? 'check_circle' : 'radio_button_unchecked'" />
        }
      </app-choice-row>
    }
  `,
})
export class MgItemListWithImgComponent extends BaseItemGroupListComponent {}
