import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { FloatingBoxComponent } from './floating-box.component';

/** Asks whether the saved discount cards shall go. Who opens it removes them. */
@Component({
  selector: 'app-ph-discount-delete-confirmation-dialog',
  imports: [FloatingBoxComponent, TranslatePipe],
  host: { class: 'block h-full' },
  template: `
    @let question =
      discountRole === 'elder'
        ? 'byod.dialogs.ph-discount-dialog.senior-citizen-delete'
        : 'byod.dialogs.ph-discount-dialog.pwd-delete';
    <app-floating-box
      [heading]="'byod.dialogs.ph-discount-dialog.confirmation' | translate"
      (closed)="routingService.navigateCloseAllModal()"
    >
      <p class="pt-2 pb-6 text-center whitespace-pre-line">{{ question | translate }}</p>
      <button type="button" class="ui-btn ui-btn-primary w-full" (click)="handleDeleteConfirmation(true)">
        {{ 'buttons.proceed' | translate }}
      </button>
      <button
        type="button"
        class="ui-btn ui-btn-secondary mt-2 w-full"
        (click)="handleDeleteConfirmation(false)"
      >
        {{ 'buttons.cancel' | translate }}
      </button>
    </app-floating-box>
  `,
})
export default class PhDiscountDeleteConfirmationDialogComponent extends BaseOrderPage {
  protected readonly discountRole = inject(PhDiscountCardService).getPhcardRole();

  private readonly answer = new AnswerOnce();

  protected handleDeleteConfirmation(confirm: boolean): void {
    this.answer.give({ confirm });
  }
}
