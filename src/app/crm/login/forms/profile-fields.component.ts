import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import type { FormFieldRecord } from '../../../model/forms/form-fields';
import { FormTranslatePipe } from '../../../ui/formatters/form-translate.pipe';
import type { CodeStep } from './code-step';
import { CodeStepComponent } from './code-step.component';
import { DateFieldComponent } from './date-field.component';
import { loginParts } from './login-parts';
import type { ProfileForm } from './profile-form';

const autocompletes: Record<string, string | undefined> = {
  firstName: 'given-name',
  lastName: 'family-name',
  nickname: 'nickname',
};

/** Draws a `ProfileForm`; a code step stands under the field that it proves. */
@Component({
  selector: 'app-profile-fields',
  imports: [CodeStepComponent, DateFieldComponent, MatSelectModule, NgTemplateOutlet, loginParts],
  providers: [FormTranslatePipe],
  host: { class: 'mb-1.5 flex flex-col gap-0.5' },
  templateUrl: './profile-fields.component.html',
})
export class ProfileFieldsComponent {
  readonly form = input.required<ProfileForm>();
  readonly codeStep = input<CodeStep | null>();

  protected readonly autocompletes = autocompletes;
  protected readonly context = inject(AppContext);

  private readonly translate = inject(TranslateService);
  private readonly formTranslate = inject(FormTranslatePipe);

  protected text(record: object, name: string): string {
    return this.formTranslate.transform(record, this.context.userLang, name, 'regFields');
  }

  protected hasProvenField(): boolean {
    return this.form().fields.some(({ name }) => name === this.codeStep()?.type);
  }

  protected hint({ required, editable }: FormFieldRecord): string {
    if (required || this.form().isEditing) return '';
    const optional = this.translate.instant('crm.login.register-page.optional');
    return editable
      ? optional
      : `${optional} · ${this.translate.instant('crm.login.register-page.not-ediable-msg')}`;
  }

  /** Brands name the errors of their patterns themselves; one without a text gets the general one. */
  protected messages({ name }: FormFieldRecord): Record<string, string> {
    if (!this.form().isEditing) return {};
    const errors = Object.keys(this.form().group.controls[name].errors ?? {});
    return Object.fromEntries(
      errors.map((error) => {
        const key = `crm.membership.edit-profile.msg.${error}`;
        return [error, this.translate.instant(key) === key ? 'form.errorMsg.regex' : key];
      }),
    );
  }

  protected requiredText(field: FormFieldRecord): string {
    return this.form().isEditing
      ? this.translate.instant('crm.membership.edit-profile.required')
      : this.translate.instant('crm.login.register-page.msg.is-required', {
          item: this.text(field, 'title'),
        });
  }
}
