/*
 * Lists the pickup points of the order's store as buttons and answers with the whole record of the
 * tapped one, under the action 'ok'. The bar has no back button, so the way on is to pick a point.
 */
import { Component, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Asks at which counter or door the order is collected. */
@Component({
  selector: 'app-pickup-point-dialog',
  imports: [screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [back]="false" />
    <div class="ui-body px-4 pb-4">
      <div class="mx-auto flex max-w-100 flex-col gap-3">
        <h1 class="pb-3 text-center text-xl font-semibold">
          {{ 'byod.dialogs.pickup-point-dialog.choose-pickup-point' | translate }}
        </h1>
        @for (point of pickupPoints; track point.id) {
          <button
            type="button"
            class="ui-btn ui-btn-secondary min-h-18 justify-start gap-4 rounded-lg text-start"
            (throttleClick)="answer.give({ action: 'ok', result: point })"
          >
            <app-icon name="pickup_point" size="38" />
            <span class="whitespace-pre-line">{{ point | i18n: context.userLang }}</span>
          </button>
        }
      </div>
    </div>
  `,
})
export default class PickupPointDialogComponent extends BasePage {
  /**
   * Read once, when the dialog is created. If the store, its location or the points are missing,
   * the list is empty and only the heading shows.
   */
  protected readonly pickupPoints = inject(OrderContext).store?.location?.pickupPoints ?? [];
  /**
   * One instance serves all the buttons, since the dialog has one answer and not one for each
   * point.
   */
  protected readonly answer = new AnswerOnce();
}
