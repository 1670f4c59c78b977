import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { OrderManager } from '../../engine/order/order-manager';
import { GREEN_POINTS, isInGreenPoints } from '../../model/member/green-points';
import { AnswerOnce } from '../../ui/behaviours/answer-once';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Explains the green points, which only a guest who takes no cutlery can join. */
@Component({
  selector: 'app-sylvo-details-page',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [back]="false" [title]="'directory.pages.sylvo-details-page.title' | translate" />
    <div class="ui-body px-4 pb-4">
      <div class="mx-auto flex max-w-100 flex-col gap-2">
        <img class="mx-auto my-4 h-28" alt="" src="assets/images/sylvo/sylvo-ponits-logo.svg" />
        <p class="mb-4 text-center text-base text-ink-soft">
          {{ 'directory.pages.sylvo-details-page.text' | translate }}
        </p>
        <label class="ui-row ui-choice ui-choice-box">
          <input type="checkbox" [checked]="noCutlery()" (change)="toggleCutlery()" />
          <span class="ui-row-text">{{ 'byod.components.sylvo-member.no-cutlery' | translate }}</span>
        </label>
        <label class="ui-row ui-choice ui-choice-box">
          <input
            type="checkbox"
            [checked]="join()"
            [disabled]="!noCutlery() || isJoined"
            (change)="join.set(!join())"
          />
          <span class="ui-row-text">
            {{
              (isJoined
                ? 'byod.components.sylvo-member.sylvo-joined'
                : 'directory.pages.sylvo-details-page.join'
              ) | translate
            }}
          </span>
        </label>
      </div>
    </div>
    <footer class="ui-action-bar">
      <button
        type="button"
        class="ui-btn ui-btn-primary"
        (click)="answer.give({ join: join(), noCutlery: noCutlery() }, true)"
      >
        {{ 'buttons.confirm' | translate }}
      </button>
    </footer>
  `,
})
export default class SylvoDetailsPageComponent {
  private readonly orderManager = inject(OrderManager);

  protected readonly answer = new AnswerOnce();
  protected readonly isJoined = isInGreenPoints(inject(MemberContext).member);
  protected readonly noCutlery = signal(!this.orderManager.cutlery);
  protected readonly join = signal(this.orderManager.programs.includes(GREEN_POINTS) || this.noCutlery());

  protected toggleCutlery(): void {
    this.noCutlery.update((noCutlery) => !noCutlery);
    // A member of the programme takes part whenever the order qualifies.
    this.join.set(this.noCutlery() && this.isJoined);
  }
}
