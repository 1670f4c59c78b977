/*
 * Puts one question in two wordings, chosen by whether the guest is already registered. Both lead
 * to the same two answers, 'continue' or 'stay', so the caller needn't know which wording was
 * shown.
 */
import { Component } from '@angular/core';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';

/**
 * The keys are named after the answers and not after the labels: here the button that says skip
 * answers 'continue', as the checkout button does for members.
 */
const forNewcomers = {
  message: 'byod.pages.checkout-page.quick-reg-create-password-confirm',
  continue: 'byod.pages.checkout-page.skip',
  stay: 'byod.pages.checkout-page.create-password',
};
const forMembers = {
  message: 'byod.pages.checkout-page.quick-reg-input-password-confirm',
  continue: 'byod.pages.checkout-page.checkout',
  stay: 'byod.pages.checkout-page.input-password',
};

/** Asks a guest who has left the password empty whether to pay without it. */
@Component({
  selector: 'app-quick-reg-confirm-dialog',
  imports: [screenParts],
  host: { class: 'center h-full mobile:p-4' },
  template: `
    <div class="ui-card w-full max-w-100 py-6">
      <h1 class="pb-6 text-center text-lg font-semibold">{{ texts.message | translate }}</h1>
      <div class="ui-actions">
        <button
          type="button"
          class="ui-btn bg-ink text-white"
          (throttleClick)="answer.give({ action: 'continue' })"
        >
          {{ texts.continue | translate }}
        </button>
        <button
          type="button"
          class="ui-btn ui-btn-primary px-4"
          (throttleClick)="answer.give({ action: 'stay' })"
        >
          {{ texts.stay | translate }}
        </button>
      </div>
    </div>
  `,
})
export default class QuickRegConfirmDialogComponent extends BasePage {
  /**
   * Without any input the guest counts as a newcomer and is asked about creating a password.
   */
  protected readonly texts = this.navParams.input?.['isRegistered'] ? forMembers : forNewcomers;
  protected readonly answer = new AnswerOnce();
}
