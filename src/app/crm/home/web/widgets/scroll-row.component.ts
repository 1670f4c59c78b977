import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RowArrowsComponent } from '../../../../ui/widgets/lists/row-arrows.component';

/** A row that scrolls sideways; for a mouse it can have arrows while there is more than fits. */
@Component({
  selector: 'app-scroll-row',
  imports: [RowArrowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'relative block' },
  template: `
    <div #row class="no-scrollbar -mx-edge flex gap-2 overflow-x-auto px-edge py-1"><ng-content /></div>
    @defer (when arrows()) {
      <app-row-arrows place="top-1/3" [row]="row" [scrollUnit]="100" />
    }
  `,
})
export class ScrollRowComponent {
  readonly arrows = input(false);
}
