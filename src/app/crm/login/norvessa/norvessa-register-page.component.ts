import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { keptForVisit } from '../forms/modal-visit';
import { RegisterFormComponent } from '../forms/register-form.component';
import { NorvessaBasePage } from './norvessa-base-page';
import { NorvessaRegisterFlow } from './norvessa-register-flow';

/** Makes a guest a member of the outside programme. */
@Component({
  selector: 'app-norvessa-register-page',
  imports: [MatCheckbox, ReactiveFormsModule, RegisterFormComponent, TranslatePipe],
  host: { class: 'block h-full' },
  template: `
    @let optins = flow.optins.controls;
    <app-register-form noPaste [flow]="flow">
      <div class="my-3 flex flex-col gap-2">
        <mat-checkbox [formControl]="optins.optinHmb">
          {{ 'crm.login.register-page.kesmirel.registerCondition2-1' | translate }}
          <b>{{ 'crm.login.register-page.kesmirel.registerCondition2-2' | translate }}</b>
          {{ 'crm.login.register-page.kesmirel.registerCondition2-3' | translate }}
        </mat-checkbox>
        <mat-checkbox [formControl]="optins.optinOthers">
          {{ 'crm.login.register-page.kesmirel.registerCondition3' | translate }}
        </mat-checkbox>
        <mat-checkbox [formControl]="optins.optinSP">
          {{ 'crm.login.register-page.kesmirel.registerCondition4' | translate }}
        </mat-checkbox>
      </div>
    </app-register-form>
  `,
})
export default class NorvessaRegisterPageComponent extends NorvessaBasePage {
  protected readonly flow = keptForVisit(
    NorvessaRegisterFlow,
    () => new NorvessaRegisterFlow(this.routerLoc.getState() ?? {}),
  );
}
