import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import type { EgiftCard } from '../../../model/items/egift';
import { BaseView } from '../../../ui/bases/base-view';
import { dishParts } from '../widgets/dish-parts';

/** The designs of a gift voucher, of which one or none is chosen. */
@Component({
  selector: 'app-egift-cards',
  imports: [dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col gap-2' },
  template: `
    @let heading = 'byod.dialogs.alacarte-dialog.egift-vouchers' | translate;
    <p class="ui-label m-0">{{ heading }}</p>
    @if (chosen(); as card) {
      <figure>
        <app-img
          class="rounded-md"
          imgName="giftCardDesign"
          constrain="contain"
          [content]="card"
          [src]="itemUrl()"
          [ratio]="ratio"
          [pw]="580"
        />
        <figcaption class="pt-1 text-center text-sm">{{ card | i18n: context.userLang }}</figcaption>
      </figure>
    }
    <div class="grid grid-cols-3 gap-2" role="group" [attr.aria-label]="heading">
      @for (card of [...cards(), null]; track $index) {
        @let isChosen = card ? card.name === chosen()?.name : !chosen();
        <button
          type="button"
          class="ui-chip p-1"
          [attr.aria-label]="card && (card | i18n: context.userLang)"
          [attr.aria-pressed]="isChosen"
          (click)="chosen.set(card)"
        >
          @if (card) {
            <span class="flex-1">
              <app-img
                class="rounded-sm"
                imgName="giftCardDesign"
                constrain="contain"
                [content]="card"
                [src]="itemUrl()"
                [ratio]="ratio"
                [pw]="580"
              />
            </span>
          } @else {
            {{ 'byod.dialogs.alacarte-dialog.egift-no-need' | translate }}
          }
          @if (isChosen) {
            <span class="center brand-fill absolute -top-1 -right-1 size-5 rounded-full">
              <app-icon source="mat" name="check" size="14" />
            </span>
          }
        </button>
      }
    </div>
  `,
})
export class EgiftCardsComponent extends BaseView {
  readonly cards = input.required<EgiftCard[]>();
  readonly chosen = model<EgiftCard | null>(null);
  /** For a design without a picture. */
  readonly itemUrl = input('');

  protected readonly ratio = 580 / 360;
}
