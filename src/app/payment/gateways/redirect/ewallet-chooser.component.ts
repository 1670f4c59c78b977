/*
 * Lists wallet names as radio buttons in a folding panel and emits the one picked. It stores no
 * choice: the parent hands it back through chosen, which sets the checked radio and the name on
 * the folded panel.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The e-wallets that a gateway offers; the list folds away after a choice. */
@Component({
  selector: 'app-ewallet-chooser',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [screenParts],
  host: { class: 'block' },
  template: `
    @let title = 'pay.components.xendit.xendit-ewallet-redirect.methods-select-title' | translate;
    <details #panel class="group" open>
      <summary class="ui-row cursor-pointer list-none">
        <span class="ui-row-text">{{ title }}</span>
        <span class="font-semibold group-open:hidden">{{ chosen() }}</span>
        <app-icon class="transition-transform group-open:rotate-180" source="mat" name="expand_more" />
      </summary>
      <div role="radiogroup" [attr.aria-label]="title">
        @for (channel of channels(); track $index) {
          <label class="ui-row ui-choice rounded-md border-0 px-3 shadow-none">
            <input
              type="radio"
              name="ewallet-channel"
              [checked]="channel === chosen()"
              (change)="chose.emit(channel); panel.open = false"
            />
            <span class="ui-row-text">{{ channel }}</span>
          </label>
        }
      </div>
    </details>
  `,
})
export class EwalletChooserComponent {
  readonly channels = input.required<readonly string[]>();
  /**
   * Compared by === with each channel, so a value outside the list leaves all the radios
   * unchecked.
   */
  readonly chosen = input<unknown>();
  /**
   * Tied to the radio's change event: clicking the wallet already checked neither emits nor folds
   * the panel.
   */
  readonly chose = output<string>();
}
