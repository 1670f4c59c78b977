import { Component, inject, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';

/** The consent to the brand's news and offers. */
@Component({
  selector: 'app-marketing-tick',
  imports: [MatCheckbox, ReactiveFormsModule, TranslatePipe],
  host: { class: 'mb-4 block' },
  template: `
    <mat-checkbox [formControl]="control()">
      {{
        'crm.login.register-page.recieveBrandInfo'
          | translate: { brand: context.brand?.name || context.crm?.['name'] }
      }}
    </mat-checkbox>
  `,
})
export class MarketingTickComponent {
  readonly control = input.required<FormControl>();

  protected readonly context = inject(AppContext);
}
