import {
  Component,
  ElementRef,
  booleanAttribute,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import type { FormControl } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { otpLengthOf } from './controls';

const kinds = {
  text: { type: 'text', inputmode: null, autocomplete: null },
  email: { type: 'email', inputmode: 'email', autocomplete: 'email' },
  password: { type: 'password', inputmode: null, autocomplete: 'current-password' },
  digits: { type: 'tel', inputmode: null, autocomplete: 'off' },
  code: { type: 'text', inputmode: 'numeric', autocomplete: 'one-time-code' },
};

/** Text keys by error; they get the field's name as `item`. */
const usualMessages: Record<string, string | undefined> = {
  required: 'crm.login.register-page.msg.is-required',
  email: 'crm.login.register-page.msg.email-invalid',
  invalidPassword: 'crm.login.register-page.msg.password-invalid',
  passwordNotEqual: 'crm.login.register-page.msg.confirm-password-not-same',
  codeIncorrect: 'crm.login.register-page.msg.code-incorrect',
};

let lastId = 0;

/** Ties a label to its control. */
export function nextFieldId(): string {
  return `member-field-${++lastId}`;
}

/** A labelled field for a text, an e-mail address, a password or a one-time code, with its error. */
@Component({
  selector: 'app-text-field',
  imports: [fieldParts, screenParts],
  host: { class: 'block' },
  template: `
    @if (label()) {
      <label class="ui-label" [for]="id">{{ label() }}</label>
    }
    <!-- The line below the box is kept free for a message, and grows with a long one. -->
    <div class="min-h-18">
      <mat-form-field appearance="outline" subscriptSizing="dynamic" [class.mb-2]="hint()">
        @if (icon()) {
          <app-icon matIconPrefix class="text-ink-soft" source="mat" [name]="icon()" />
        }
        <input
          #field
          matInput
          [appTidy]="kind()"
          [digits]="codeLength()"
          [errorStateMatcher]="judge"
          [id]="id"
          [name]="name()"
          [type]="isRevealed() ? 'text' : traits().type"
          [class.ui-code]="kind() === 'code'"
          [formControl]="control()"
          [placeholder]="placeholder()"
          [readonly]="readonly()"
          [attr.aria-label]="label() ? null : placeholder()"
          [attr.inputmode]="traits().inputmode"
          [attr.autocomplete]="autocomplete() ?? traits().autocomplete"
          [attr.maxlength]="maxLength()"
          [attr.enterkeyhint]="last() ? 'go' : null"
          (paste)="onPaste($event)"
        />
        @if (reveal()) {
          <button
            matIconSuffix
            [appIconButton]="isRevealed() ? 'visibility' : 'visibility_off'"
            class="size-11"
            label="crm.login.show-password"
            [attr.aria-pressed]="isRevealed()"
            (click)="isRevealed.set(!isRevealed())"
          ></button>
        }
        @if (clearable() && control().value) {
          <button
            matIconSuffix
            appIconButton="close"
            class="size-11"
            label="crm.login.clear"
            size="20"
            (click)="control().reset(); focus()"
          ></button>
        }
        @if (hint()) {
          <mat-hint>{{ hint() }}</mat-hint>
        }
        <mat-error>
          @if (requiredName() && control().hasError('required')) {
            <span class="capitalize">{{ requiredName() }}</span>&ngsp;<span
              [innerHTML]="'crm.login.require' | translate"
            ></span>
          } @else {
            {{ error() }}
          }
        </mat-error>
      </mat-form-field>
    </div>
  `,
})
export class TextFieldComponent {
  readonly control = input.required<FormControl>();
  readonly kind = input<keyof typeof kinds>('text');
  /** Password managers go by it. */
  readonly name = input('');
  readonly label = input('');
  readonly placeholder = input('');
  readonly hint = input('');
  readonly icon = input('');
  readonly autocomplete = input<string>();
  readonly maxLength = input<number>();
  readonly codeLength = input(otpLengthOf(inject(AppContext).crm));
  readonly readonly = input(false, { transform: booleanAttribute });
  /** A button that shows the typed password. */
  readonly reveal = input(false, { transform: booleanAttribute });
  /** A button that empties the field. */
  readonly clearable = input(false, { transform: booleanAttribute });
  readonly noPaste = input(false, { transform: booleanAttribute });
  /** The last field of its form. */
  readonly last = input(false, { transform: booleanAttribute });
  /** Text keys by error, beside the usual ones. */
  readonly messages = input<Record<string, string>>({});
  /** When it is drawn as wrong; as usual without one. */
  readonly matcher = input<ErrorStateMatcher>(inject(ErrorStateMatcher));
  /** An empty field then says this name followed by "is required", with emphasis. */
  readonly requiredName = input('');

  /** A code is missing once the guest goes on without it, and not while they look for it, or read that it was sent. */
  protected readonly judge: ErrorStateMatcher = {
    isErrorState: (control, form) =>
      !(this.kind() === 'code' && control?.hasError('required') && (this.hint() || !form?.submitted)) &&
      this.matcher().isErrorState(control, form),
  };
  protected readonly id = nextFieldId();
  protected readonly isRevealed = signal(false);
  protected readonly traits = computed(() => kinds[this.kind()]);

  private readonly translate = inject(TranslateService);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  focus(): void {
    this.field().nativeElement.focus();
  }

  protected onPaste(event: Event): void {
    if (this.noPaste()) event.preventDefault();
  }

  protected error(): string {
    const key = Object.keys(this.control().errors ?? {})
      .map((error) => this.messages()[error] ?? usualMessages[error])
      .find(Boolean);
    return key ? this.translate.instant(key, { item: this.label() || this.placeholder() }) : '';
  }
}
