import { Component, inject, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { AppContext } from '../../../core/context/app-context';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The consent to the brand's news and offers. */
@Component({
  selector: 'app-marketing-tick',
  imports: [MatCheckbox, ReactiveFormsModule, screenParts],
  host: { class: 'mb-4 block' },
  template: `
    <mat-checkbox [formControl]="control()">
      {{
        'crm.login.register-page.recieveBrandInfo'
          | translate: { brand: context.brand ?? context.crm | i18n: context.userLang }
      }}
    </mat-checkbox>
  `,
})
export class MarketingTickComponent {
  readonly control = input.required<FormControl>();

  protected readonly context = inject(AppContext);
}
