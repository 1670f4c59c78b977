import { Component, DestroyRef, type OnInit, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup, FormGroupDirective, Validators } from '@angular/forms';
import type { Observable } from 'rxjs';
import { Owners } from '../../../core/events/owners';
import { isSessionRefused, isRefusal } from '../../../core/http/request-builder';
import { localText } from '../../../ui/formatters/locale-string.pipe';
import { AgreementService } from '../../../ui/services/agreement.service';
import { AgreementLinksComponent } from '../../login/forms/agreement-links.component';
import { BlockingRequest } from '../../login/forms/blocking-request';
import { textControl } from '../../login/forms/controls';
import { loginParts } from '../../login/forms/login-parts';
import { ModalVisit } from '../../login/forms/modal-visit';
import { TextFieldComponent } from '../../login/forms/text-field.component';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { type VerifyDeleteAnswer, VerifyDeleteComponent } from './verify-delete.component';

interface Check {
  deleteFlow?: string;
  data?: Check;
}

const ACCOUNT = '/api/v1/menu/account.json';
const CHECK = '/api/v1/login/check.json';

/** Deletes the member's account, once they have given their password or have retyped a number. */
@Component({
  selector: 'app-delete-account-page',
  imports: [AgreementLinksComponent, loginParts],
  host: { class: 'block h-full' },
  templateUrl: './delete-account-page.component.html',
})
export default class DeleteAccountPageComponent extends BaseCrmPage implements OnInit {
  /** "password" or "code"; the backend chooses for each member. */
  protected verificationMode?: string;
  protected randomNumber = generateRandomNumber();
  /** The password or the number. */
  protected readonly proof = textControl('', Validators.required);
  protected readonly form = new FormGroup({ proof: this.proof });
  protected readonly messages = { required: 'crm.membership.delete-account-page.required' };
  protected readonly brandName = localText(this.context.brand ?? {}, this.context.userLang);
  protected readonly passiveAgreement = inject(AgreementService).agreementSorting('delete-member', 'passive');

  private readonly formView = viewChild(FormGroupDirective);
  private readonly field = viewChild(TextFieldComponent);
  private readonly request = new BlockingRequest();
  private readonly visit = new ModalVisit();
  private readonly destroyRef = inject(DestroyRef);
  private isConfirming = false;

  constructor() {
    super();
    inject(Owners).onEnd('person', () => this.startOver());
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.getVerificationMode();
  }

  protected submit(): void {
    if (this.isConfirming || this.request.isBusy) return;
    if (this.proof.invalid) this.field()?.focus();
    else if (this.verificationMode === 'password') this.validatePassword();
    else if (Number(this.proof.value) === this.randomNumber) this.verifyAction();
    else this.refuse('crm.membership.delete-account-page.invalid-verification-number');
  }

  protected onResetPasswordClick(): void {
    this.routingService.goReset();
  }

  private getVerificationMode(): void {
    this.request.send(
      this.askForMode(),
      (check) => (this.verificationMode = check?.deleteFlow || check?.data?.deleteFlow),
      (error) => this.dialogService.showError(error),
    );
  }

  private askForMode(): Observable<Check | undefined> {
    return this.dataService.get(CHECK, { fields: 'deleteFlow', memberId: this.context.member?.id });
  }

  private validatePassword(): void {
    const { member, crm } = this.context;
    const params = { memberId: member?.id, crmId: crm?.id, password: this.proof.value, action: 'validate' };
    this.request.send(
      this.dataService.putWithParams<{ valid?: boolean } | undefined>(ACCOUNT, params),
      (answer) => {
        if (this.destroyRef.destroyed) return;
        if (answer?.valid) this.verifyAction();
        else this.refuse('crm.membership.delete-account-page.invalid-password');
      },
      (error) => this.fail(error),
    );
  }

  private verifyAction(): void {
    this.isConfirming = true;
    // A step back in the history closes the question too, as the end of the login does, and must not open another page.
    const { member } = this.context;
    const hasLeft = this.visit.watch();
    const ariaLabel = this.t.instant('crm.membership.delete-account-page.confirm-title');
    this.dialogService
      .openDialog<VerifyDeleteAnswer>(VerifyDeleteComponent, {}, { ariaLabel })
      .afterClosed()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((answer) => {
        this.isConfirming = false;
        if (answer?.action === 'confirm') this.deleteMember();
        else if (!hasLeft() && this.context.isCurrent(member)) this.routingService.goEditProfile();
      });
  }

  private deleteMember(): void {
    const { member, membership, crm } = this.context;
    const params = {
      memberId: member?.id,
      membershipId: membership?.['id'] as number | string | undefined,
      crmId: crm?.id,
      password: this.verificationMode === 'password' ? this.proof.value : undefined,
      action: 'delete',
    };
    this.request.send(
      this.dataService.putWithParams(ACCOUNT, params),
      () => this.tellDeleted(),
      (error) => (isRefusal(error) ? this.fail(error) : this.lookAfter(error)),
    );
  }

  /** Without an answer the account may be gone, and its session with it. */
  private lookAfter(lost: unknown): void {
    this.request.send(
      this.askForMode(),
      () => this.fail(lost),
      (error) => (isSessionRefused(error) ? this.tellDeleted() : this.fail(lost)),
    );
  }

  private tellDeleted(): void {
    const done =
      this.context.crm?.type === 'kolvex'
        ? 'crm.membership.delete-account-page.account-deleted-kolvex'
        : 'crm.membership.delete-account-page.account-deleted-external';
    this.showAlert('', this.t.instant(done, { brand: this.brandName }), () => this.leave());
  }

  private leave(): void {
    const accountDeleteType = this.context.crm?.accountDeleteType;
    if (accountDeleteType && accountDeleteType !== 'userEmailClient') {
      this.memberContextManager.nativeLogout().catch(() => console.warn('The phone stays registered'));
      this.logout();
    }
    this.coreRoutingService.goHome(this.router.url);
  }

  private refuse(key: string): void {
    this.showAlert('400', key);
    this.startOver();
  }

  private fail(error: unknown): void {
    this.dialogService.showError(error);
    this.startOver();
  }

  private startOver(): void {
    this.randomNumber = generateRandomNumber();
    this.formView()?.resetForm();
  }
}

function generateRandomNumber(): number {
  return Math.floor(1000 + 9000 * Math.random());
}
