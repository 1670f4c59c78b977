import { ChangeDetectionStrategy, Component, ViewEncapsulation, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import type { Item } from '../../../model/items/item';
import { BaseView } from '../../../ui/bases/base-view';
import { AnimatedThumbnailComponent } from '../../../ui/widgets/pictures/animated-thumbnail.component';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** An item's film or picture, large. */
@Component({
  selector: 'app-enlarge-item-image-dialog',
  imports: [AnimatedThumbnailComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // The panel around the dialog is styled too.
  encapsulation: ViewEncapsulation.None,
  template: `
    <button
      type="button"
      class="flex w-full justify-end p-2 -outline-offset-2"
      [attr.aria-label]="'ux.action.close' | translate"
      (click)="close()"
    >
      <app-icon class="rounded-full bg-surface text-ink" source="mat" name="cancel" size="30" />
    </button>
    <div class="enlarged-picture mx-auto overflow-hidden rounded-lg">
      <app-animated-thumbnail autoPlayOnHover [content]="data.item">
        <app-img
          icon="image"
          constrain="contain"
          hideEmpty
          [pw]="1000"
          [content]="data.item"
          [src]="data.itemUrl"
          [locale]="context.userLang"
          [alt]="data.item.lookup('name')"
        />
      </app-animated-thumbnail>
    </div>
  `,
  styles: `
    .enlarge-image-modal {
      --mat-dialog-container-color: transparent;
      --mat-dialog-container-elevation-shadow: none;
      --side: min(700px, 100vh);
      width: 700px !important;
      height: 700px !important;
    }
    .enlarged-picture {
      width: min(100%, var(--side) - 46px);
    }
    @media (min-width: 768px) {
      .enlarged-picture {
        width: calc(var(--side) * 0.75);
      }
    }
  `,
})
export class EnlargeItemImageDialogComponent extends BaseView {
  protected readonly data = inject<{ item: Item; itemUrl: string | null }>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);

  close(): void {
    this.dialog.close({ action: 'closed' });
  }
}
