import { Component, computed, inject, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';

interface Look {
  title: string;
  note?: string;
  placeholder: string;
  /** What is said of an entry that won't do. */
  hint: string;
  type?: string;
}

/** Ends of text keys, by the kind of field. */
const looks: Record<string, Look> = {
  sender: {
    title: 'sender-title',
    note: 'sender-description',
    placeholder: 'sender-title',
    hint: 'white-space',
    type: 'text',
  },
  email: {
    title: 'email-title',
    note: 'email-description',
    placeholder: 'email-placeholder',
    hint: 'email-hint',
    type: 'email',
  },
  phone: { title: 'phone-title', placeholder: 'phone-placeholder', hint: 'phone-hint', type: 'tel' },
  textarea: { title: 'message', placeholder: 'message-placeholder', hint: 'white-space' },
};

/** One field of the gift form, with its title and error. Not OnPush: a refused add touches its control from outside. */
@Component({
  selector: 'app-egift-field',
  imports: [TranslatePipe, fieldParts],
  host: { class: 'block' },
  template: `
    @let control = this.control();
    @let look = this.look();
    <label class="ui-label" [for]="fieldId()">
      {{ key(look.title) | translate }} <span class="text-bad" aria-hidden="true">*</span>
      @if (look.note) {
        <span class="ui-note">{{ key(look.note) | translate }}</span>
      }
    </label>
    <mat-form-field appearance="outline">
      @if (look.type) {
        <input
          matInput
          [id]="fieldId()"
          [appTidy]="look.type"
          [callingCode]="countryCode"
          [type]="look.type"
          [autocomplete]="kind() === 'sender' ? 'name' : 'off'"
          [attr.maxlength]="limit()"
          [placeholder]="key(look.placeholder) | translate"
          [formControl]="control"
        />
      } @else {
        <textarea
          matInput
          rows="3"
          [id]="fieldId()"
          [attr.maxlength]="limit()"
          [placeholder]="key(look.placeholder) | translate"
          [formControl]="control"
        ></textarea>
      }
      <mat-error>
        @if (control.hasError('required')) {
          <span class="capitalize">{{ key(name()) | translate }}</span>&ngsp;<span
            [innerHTML]="key('require') | translate"
          ></span>
        } @else {
          {{
            key(control.hasError('noEmojis') && look.type !== 'email' ? 'no-emojis' : look.hint) | translate
          }}
        }
      </mat-error>
    </mat-form-field>
    @if (!look.type) {
      <p class="ui-note text-end">
        {{ key('character-remaining') | translate: { count: getCharCount() } }}
      </p>
    }
  `,
})
export class EgiftFieldComponent {
  /** "sender", "email", "phone" or "textarea". */
  readonly kind = input.required<string>();
  readonly name = input.required<string>();
  readonly fieldId = input.required<string>();
  readonly control = input.required<FormControl<string | null>>();
  /** The most characters that can be typed. */
  readonly limit = input<number | null>(null);

  protected readonly countryCode = inject(AppContext).form?.countryCode;
  protected readonly look = computed(() => looks[this.kind()]);

  protected key(end: string): string {
    return `byod.dialogs.alacarte-dialog.${end}`;
  }

  protected getCharCount(): number {
    return (this.limit() ?? 0) - (this.control().value?.length ?? 0);
  }
}
