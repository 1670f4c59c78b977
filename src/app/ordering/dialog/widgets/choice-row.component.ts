import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import type { ChoiceRow } from './base-item-group-list';
import { dishParts } from './dish-parts';

let rowCount = 0;

/**
 * One item of a set's group as a row. Its button lies over the whole row, so that the row can hold further buttons (`z-2`). Content
 * marked `lead` stands before the texts, `note` beside the price, the rest at the end.
 */
@Component({
  selector: 'app-choice-row',
  imports: [dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-row ui-choice isolate', '[class.cursor-default]': '!canTap()' },
  template: `
    @let row = this.row();
    @let name = row.item | i18n: context.userLang;
    @if (canTap()) {
      <button
        type="button"
        class="absolute -inset-x-4 inset-y-0 z-1 scroll-mt-24 -outline-offset-2"
        [attr.aria-label]="name"
        [attr.aria-describedby]="noteId"
        [attr.aria-pressed]="row.isItemSelected"
        [attr.aria-disabled]="(row.shortage && !row.quantity) || null"
        (click)="tapped.emit()"
      ></button>
    }
    <ng-content select="[lead]" />
    <span
      class="ui-row-text flex flex-col gap-0.5"
      [class.ui-dim]="row.isItemCanNotBeSelected || row.shortage"
    >
      <span class="flex items-center gap-2">
        <!-- The button is called so. -->
        <span [attr.aria-hidden]="canTap() || null">{{ name }}</span>
        @if (row.item.nutriGrade) {
          <app-nutri-grade class="flex-none" type="simplified" mode="small" [item]="row.item" />
        }
      </span>
      @if (row.countsAs; as qty) {
        <span class="ui-note">{{
          'byod.components.mg-item-list.counts-as-n-items' | translate: { qty }
        }}</span>
      }
      <span
        class="flex flex-wrap items-center gap-x-2 gap-y-1 font-normal text-ink-soft empty:hidden"
        [id]="noteId"
      >
        @if (showsPrice()) {
          <span>+{{ row.item.price | priceDisplay: true : context }}</span>
        }
        <ng-content select="[note]" />
      </span>
    </span>
    @if (row.shortage) {
      <span class="ui-tag ui-tag-dark flex-none">{{
        'byod.components.mg-item-list.' + row.shortage | translate
      }}</span>
    }
    <ng-content />
  `,
})
export class ChoiceRowComponent {
  readonly row = input.required<ChoiceRow>();
  readonly canTap = input(true);
  readonly showsPrice = input(true);
  readonly tapped = output();

  protected readonly context = inject(AppContext);
  protected readonly noteId = `choice-note-${rowCount++}`;
}
