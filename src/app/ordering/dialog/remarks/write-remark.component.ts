import { ChangeDetectionStrategy, Component, input, linkedSignal, output } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The box for a line's special request. A plain field: the form library would slow down the opening of every item dialog. */
@Component({
  selector: 'app-write-remark',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col' },
  template: `
    <label>
      <span class="ui-label flex items-center gap-1.5" [class.sr-only]="!showsHeading()">
        <app-icon source="mat" name="message" size="14" />
        {{ 'byod.dialogs.write-remark.remark' | translate }}
      </span>
      <span class="ui-field-box">
        <textarea
          #field
          class="resize-none py-3 placeholder:text-ink-soft"
          rows="6"
          maxlength="140"
          [disabled]="disabled()"
          [placeholder]="'byod.dialogs.write-remark.remarkTips' | translate"
          [value]="text()"
          (input)="getRemark(field.value)"
        ></textarea>
      </span>
    </label>
    <button type="button" class="ui-link self-end py-2 text-sm" [disabled]="disabled()" (click)="clearNote()">
      {{ 'byod.dialogs.write-remark.clearAll' | translate }}
    </button>
  `,
})
export class WriteRemarkComponent {
  readonly note = input<string | null | undefined>('');
  readonly showsHeading = input(true);
  readonly disabled = input(false);
  /** The whole text after each change. */
  readonly remark = output<string>();

  protected readonly text = linkedSignal(() => this.note() ?? '');

  protected getRemark(text: string): void {
    this.text.set(text);
    this.remark.emit(text);
  }

  protected clearNote(): void {
    this.getRemark('');
  }
}
