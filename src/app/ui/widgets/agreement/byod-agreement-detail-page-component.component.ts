import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import type { AgreementInput } from '../../services/agreement.service';
import { screenParts } from '../screen-parts';
import { AgreementComponent } from './agreement.component';

/** The agreement screen as a dialog, for places that cannot open a page of the modal outlet. */
@Component({
  selector: 'app-byod-agreement-detail-page-component',
  imports: [AgreementComponent, screenParts],
  host: { class: 'flex h-full max-h-dvh flex-col bg-surface' },
  template: `
    <app-sub-bar
      closeBackBehaviour
      [title]="'directory.pages.agreement-detail-page.title' | translate"
      data-back
      (backed)="goBack()"
    />
    <app-agreement class="min-h-0 flex-1 overflow-y-auto" [parentComponentData]="data" [backs]="backs()" />
  `,
})
export class ByodAgreementDetailPageComponentComponent {
  protected readonly data = inject<AgreementInput>(MAT_DIALOG_DATA);
  protected readonly backs = signal(0);

  protected goBack(): void {
    this.backs.update((backs) => backs + 1);
  }
}
