import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Item } from '../../model/items/item';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';

/** The picture of a line's main item, else the store's stand-in. Without either the place stays free, so that the names line up. */
@Component({
  selector: 'app-line-picture',
  imports: [ImgComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block flex-none' },
  template: `<app-img
    class="rounded-md bg-sunken"
    hideEmpty
    [content]="item()"
    [src]="fallback()"
    [pw]="200"
  />`,
})
export class LinePictureComponent {
  readonly item = input<Item>();
  readonly fallback = input('');
}
