import { Component, Input, inject } from '@angular/core';
import type { PlacedItem, PlacedLine } from '../../../model/order/placed-order';
import { BaseView } from '../../../ui/bases/base-view';
import { RowArrowsComponent } from '../../../ui/widgets/lists/row-arrows.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { RecentLine } from './recent-lines';
import { RepeatOrder } from './repeat-order';

/** The dishes that were ordered last, in a row that scrolls sideways. */
@Component({
  selector: 'app-recent-item-grid',
  imports: [RowArrowsComponent, screenParts],
  host: { class: 'relative -mx-edge block' },
  template: `
    <div #row class="row no-scrollbar px-edge">
      @for (recent of orderItemList; track $index) {
        @let item = firstItemOf(recent.line);
        <button
          type="button"
          class="ui-card flex flex-col overflow-hidden p-0 text-left"
          (throttleClick)="repeat.itemClicked(recent)"
        >
          <app-img class="w-full bg-sunken" icon="restaurant" [content]="item" [pw]="300" />
          <span class="m-2 line-clamp-3 font-medium">{{ item | i18n: context.userLang }}</span>
        </button>
      }
    </div>
    <app-row-arrows class="[&>.ui-dim]:hidden" [row]="row" />
  `,
  styles: `
    .row {
      --gap: 10px;
      display: grid;
      grid-auto-columns: 120px;
      grid-auto-flow: column;
      gap: var(--gap);
      padding-block: 2px 6px;
      overflow-x: auto;
      @media (min-width: 320px) {
        --cards: 2.5;
        grid-auto-columns: calc((100% + var(--gap)) / var(--cards) - var(--gap));
      }
      @media (min-width: 640px) {
        --cards: 3;
        --gap: 20px;
      }
      @media (min-width: 960px) {
        --cards: 3.5;
      }
      @media (min-width: 1440px) {
        --cards: 4;
      }
    }
  `,
})
export class RecentItemGridComponent extends BaseView {
  @Input({ required: true }) orderItemList!: RecentLine[];

  protected readonly repeat = inject(RepeatOrder);

  protected firstItemOf({ groups, items }: PlacedLine): PlacedItem | undefined {
    return groups?.[0]?.items?.[0] ?? items?.[0];
  }
}
