import { ChangeDetectionStrategy, Component, input, output, signal } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

const FADE = 500;

/** Asks the guest how it was. */
@Component({
  selector: 'app-survey-box',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'relative my-3 block rounded-md bg-sunken p-4 transition duration-500 ease-[ease-in-out]',
    '[class]': 'isLeaving() ? "-translate-y-[15%] opacity-0" : ""',
  },
  template: `
    <p class="pr-6 font-semibold">{{ 'byod.components.order-card.survey1' | translate }}</p>
    <p class="pt-1 pb-3 text-ink-soft">{{ 'byod.components.order-card.survey2' | translate }}</p>
    @if (outside(); as url) {
      <a
        class="ui-btn ui-btn-secondary ui-btn-small"
        target="_blank"
        rel="noopener"
        [href]="url"
        (click)="leave()"
      >
        {{ 'byod.components.order-card.survey-btn' | translate }}
      </a>
    } @else {
      <button type="button" class="ui-btn ui-btn-secondary ui-btn-small" (throttleClick)="opened.emit()">
        {{ 'byod.components.order-card.survey-btn' | translate }}
      </button>
    }
    <button
      appIconButton="cancel"
      class="absolute top-1 right-1 text-ink-soft"
      size="17"
      label="buttons.close"
      (click)="leave()"
    ></button>
  `,
})
export class SurveyBoxComponent {
  /** The address of a survey that opens in a window of its own. */
  readonly outside = input<string>();
  /** The guest wants the survey that opens in the app. */
  readonly opened = output();
  /** Once it has faded. */
  readonly done = output();

  protected readonly isLeaving = signal(false);

  protected leave(): void {
    this.isLeaving.set(true);
    setTimeout(() => this.done.emit(), FADE);
  }
}
