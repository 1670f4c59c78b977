import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';

export interface PasscodeAnswer {
  action: 'confirm' | 'close';
  data?: string;
}

/** Asks for the table's passcode. Only the backend can tell whether it is right. */
@Component({
  selector: 'app-passcode-dialog',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [FormsModule, MatDialogTitle, fieldParts, screenParts],

  template: `
    @let title = 'byod.dialogs.passcode-dialog.enter-passcode' | translate;
    <div class="pt-6 text-center">
      <h2 mat-dialog-title class="text-center!">{{ title }}</h2>
    </div>
    <form class="w-80 max-w-full px-6 pb-6" (ngSubmit)="confirmClicked()">
      <mat-form-field appearance="outline">
        <input
          matInput
          appTidy="code"
          class="ui-code text-center"
          name="passcode"
          type="tel"
          autocomplete="one-time-code"
          enterkeyhint="go"
          [attr.aria-label]="title"
          [digits]="4"
          [(ngModel)]="passcode"
        />
      </mat-form-field>
      <button class="ui-btn ui-btn-primary w-full" (throttleClick)="confirmClicked()">
        {{ 'byod.dialogs.passcode-dialog.confirm' | translate }}
      </button>
    </form>
    <button
      appIconButton="close"
      class="absolute top-1 right-1"
      size="20"
      label="buttons.close"
      (throttleClick)="closeClicked()"
    ></button>
  `,
})
export class PasscodeDialogComponent {
  protected passcode?: string;
  private readonly dialog = inject<MatDialogRef<PasscodeDialogComponent, PasscodeAnswer>>(MatDialogRef);

  confirmClicked(): void {
    this.dialog.close({ action: 'confirm', data: this.passcode });
  }

  closeClicked(): void {
    this.dialog.close({ action: 'close' });
  }
}
