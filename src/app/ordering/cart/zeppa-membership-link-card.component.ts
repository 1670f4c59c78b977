import { Component } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AccountCheck } from '../../core/member/login-requests';
import { BaseOrderComponent } from '../../engine/flow/base-order-component';
import { screenParts } from '../../ui/widgets/screen-parts';
import { fieldParts } from '../../ui/widgets/controls/field-parts';

/** Lets a guest name their id at an outside loyalty programme. The orders of this run then earn its points. */
@Component({
  selector: 'app-zeppa-membership-link-card',
  imports: [fieldParts, screenParts],
  host: { class: 'ui-card px-3 py-0' },
  templateUrl: './zeppa-membership-link-card.component.html',
  styleUrl: './line-motion.css',
})
export class ZeppaMembershipLinkCardComponent extends BaseOrderComponent {
  protected expanded = false;
  protected isLoading = false;
  protected canUnlink = false;
  protected readonly zeppaIdForm = new FormGroup({
    zeppaId: new FormControl(this.zeppaId ?? '', {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern(/^\d{15}$/)],
    }),
  });

  /** The linked id. It may arrive for a card that the guest has left meanwhile. */
  protected get zeppaId(): string | null {
    return this.orderContext.memberCode ?? null;
  }

  protected expandHandle(): void {
    this.expanded = !this.expanded;
  }

  protected zeppaIdSubmited(field: HTMLElement): void {
    if (this.isLoading) return;
    if (this.zeppaIdForm.invalid) return field.focus();
    const control = this.zeppaIdForm.controls.zeppaId;
    const code = control.value;
    const brandId = this.orderContext.store?.brandId;
    this.isLoading = true;
    this.dataService
      .postWithParams<AccountCheck>('/api/v1/login/check.json', {
        mode: 'code',
        ...(brandId && { brandId }),
        code,
      })
      .subscribe({
        next: (answer) => {
          this.isLoading = false;
          if (answer?.exist?.code) this.linkSuccessHandle(code);
          else if (control.value === code) control.setErrors({ memberNotFound: true });
        },
        error: (error: unknown) => {
          this.isLoading = false;
          this.dialogService.showError(error);
        },
      });
  }

  /** The first tap offers to unlink, the second asks. */
  protected unlinkClicked(): void {
    this.expanded = this.canUnlink;
    this.canUnlink = true;
  }

  protected unlinkCancel(): void {
    this.canUnlink = this.expanded = false;
  }

  protected unlinkConfirm(): void {
    this.orderContext.memberCode = null;
    this.canUnlink = this.expanded = false;
  }

  private linkSuccessHandle(code: string): void {
    this.orderContext.memberCode = code;
    this.canUnlink = this.expanded = false;
  }
}
