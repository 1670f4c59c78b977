import { inject, signal } from '@angular/core';
import { Validators } from '@angular/forms';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { isRefusal } from '../../../core/http/request-builder';
import type { AccountCheck } from '../../../core/member/login-requests';
import { regionPhoneValidator } from '../../../model/forms/member-validators';
import { AfterLogin } from '../after-login';
import { BlockingRequest } from '../forms/blocking-request';
import { type Contact, otpLengthOf, refuseCode, textControl } from '../forms/controls';
import { Countdown } from '../forms/countdown';
import { ModalVisit } from '../forms/modal-visit';
import { LoginService } from '../login.service';
import { accountForm } from './account-form';
import { QuantrelRequests } from './quantrel-requests';
import { RegistrationForm, noPlusValidator } from './registration-form';

const RESEND_SECONDS = 30;

/** A new account in three stages: whether there is one already, the details, the code that confirms them. */
export class QuantrelRegisterFlow {
  private readonly otpLength = otpLengthOf(inject(AppContext).crm);
  private readonly requests = inject(QuantrelRequests);
  private readonly loginService = inject(LoginService);
  private readonly dialogService = inject(DialogService);
  private readonly afterLogin = inject(AfterLogin);
  private readonly request = new BlockingRequest();
  private readonly visit = new ModalVisit();

  readonly stage = signal<1 | 2 | 3>(1);
  readonly verificationType = this.requests.verificationType;
  readonly checkForm: ReturnType<typeof accountForm>;
  readonly registrationForm = new RegistrationForm();
  readonly verificationCode = textControl('', Validators.required);
  readonly countdown = new Countdown();
  /** As it was checked: the code goes there, and is verified against it. */
  contact: Contact = { email: '', countryCode: '', phone: '' };

  constructor(
    private readonly isAboveLogin: boolean,
    loginData?: Partial<Contact>,
  ) {
    this.checkForm = accountForm(loginData);
    this.checkForm.controls.email.addValidators(noPlusValidator);
    if (this.verificationType === 'phone') this.checkForm.addValidators(regionPhoneValidator);
    this.checkForm.controls.email.updateValueAndValidity();
  }

  onConfirmEmail(): void {
    this.checkForm.markAllAsTouched();
    if (this.checkForm.invalid || this.request.isBusy) return;
    void this.registrationForm.displayActiveAgreement(() => this.sendCheck());
  }

  onConfirmRegister(): void {
    if (this.registrationForm.group.valid) this.registerAndOtp();
    else this.registrationForm.passwords.setValue({ password: '', confirm: '' });
  }

  /** For the first code and for every further one. */
  registerAndOtp(): void {
    const fields = { ...this.registrationForm.values(), ...this.requests.identity(this.contact) };
    this.request.send(this.requests.register(fields), (answer) => {
      if (!answer) return;
      this.stage.set(3);
      this.countdown.start(RESEND_SECONDS);
    });
  }

  onVerifyOtp(): void {
    const { verificationCode: code, loginService } = this;
    if (code.value.length < this.otpLength || code.disabled) return;
    const hasLeft = this.visit.watch();
    this.request.send(
      loginService.verifyCode(this.verificationType, this.contact, code.value),
      (answer) => {
        if (!answer) return refuseCode(code);
        code.disable();
        this.countdown.stop();
        const success = 'crm.login.register-page.msg.register-success';
        void this.afterLogin.finish(success, hasLeft(), this.isAboveLogin);
      },
      (error) => {
        if (isRefusal(error)) return refuseCode(code);
        // There is no button: typing the code again is the next try.
        code.reset();
        if (!hasLeft()) this.dialogService.showError(error, false);
      },
    );
  }

  private sendCheck(): void {
    const contact = this.checkForm.getRawValue();
    const hasLeft = this.visit.watch();
    const follow = (answer?: AccountCheck) => hasLeft() || this.followCheck(contact, answer ?? {});
    this.request.send(
      this.loginService.checkAccount(this.verificationType, contact),
      follow,
      // The registration itself still refuses an account that exists.
      () => void follow(),
    );
  }

  private followCheck(contact: Contact, { exist, flow }: AccountCheck): void {
    const exists = exist?.[this.verificationType];
    if (exists && !flow?.includes('verify')) return this.alert('crm.login.register-page.member-exists');
    this.contact = contact;
    const { profile } = this.registrationForm;
    profile.group.patchValue(this.requests.identity(contact));
    profile.lock(this.verificationType);
    this.stage.set(exists ? 3 : 2);
    if (exists) this.registerAndOtp();
  }

  private alert(message: string): void {
    this.dialogService.showAlert('', message);
  }
}
