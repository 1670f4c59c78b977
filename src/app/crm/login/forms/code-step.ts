import { inject, signal } from '@angular/core';
import { type FormControl, Validators } from '@angular/forms';
import type { Observable } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import type { CodeVerification } from '../../../core/member/login-requests';
import { isRefusal } from '../after-login';
import { type Contact, type ContactType, otpLengthOf, refuseCode, textControl } from './controls';
import { Countdown } from './countdown';
import type { ProfileForm } from './profile-form';

export interface CodeRequests {
  send(contact: Contact): Observable<unknown>;
  verify(contact: Contact, code: string): Observable<CodeVerification | null>;
}

/** For a request that carries more of the form than the contact that it proves. */
export interface CodeRules {
  isReady?(): boolean;
  /** Text key: what is missing while it isn't ready. */
  hint?: string;
  alsoLocks?: ContactType;
  /** With this the button is never disabled: it sends a code whenever the form is ready, and calls this when it isn't. */
  whenNotReady?(): void;
  /** Of a code, where the programme names none. */
  usualLength?: number;
}

/** Proves the phone or the e-mail address of a profile form: it sends a code, locks the field, and checks the code once it is typed. */
export class CodeStep {
  readonly length: number;
  readonly verificationCode: FormControl<string>;
  readonly countdown = new Countdown();
  readonly showVerification = signal(false);
  readonly isOtpLoading = signal(false);
  readonly isChecking = signal(false);
  readonly isProven = signal(false);
  /** Tells the backend that the code was right. */
  token?: string;

  private readonly dialogService = inject(DialogService);

  constructor(
    readonly type: ContactType,
    private readonly form: ProfileForm,
    private readonly requests: CodeRequests,
    private readonly seconds = 30,
    readonly rules: CodeRules = {},
  ) {
    this.length = otpLengthOf(inject(AppContext).crm, rules.usualLength);
    this.verificationCode = textControl('', Validators.required, Validators.minLength(this.length));
  }

  get canAsk(): boolean {
    if (this.rules.whenNotReady) return true;
    const isWaiting = this.isOtpLoading() || this.countdown.left() > 0;
    return !isWaiting && !this.isProven() && this.isReady;
  }

  private get isReady(): boolean {
    return this.form.hasValidContact(this.type) && (this.rules.isReady?.() ?? true);
  }

  getOtp(): void {
    if (!this.canAsk || this.isOtpLoading()) return;
    if (!this.isReady) return this.rules.whenNotReady?.();
    // After a failed repetition, the first code is still good.
    const wasSent = this.showVerification();
    this.setRequested(true);
    this.isOtpLoading.set(true);
    this.countdown.start(this.seconds);
    this.requests.send(this.form.contact).subscribe({
      next: () => this.isOtpLoading.set(false),
      error: (error: unknown) => {
        this.isOtpLoading.set(false);
        this.countdown.stop();
        this.setRequested(wasSent);
        this.dialogService.showError(error, false);
      },
    });
  }

  handleVerifyCodeInput(): void {
    const code = this.verificationCode.value.trim();
    if (code.length < this.length || this.isChecking() || this.isProven()) return;
    this.isChecking.set(true);
    this.requests.verify(this.form.contact, code).subscribe({
      next: (answer) => {
        this.isChecking.set(false);
        this.token = answer?.token;
        this.isProven.set(true);
        this.countdown.stop();
      },
      error: (error: unknown) => {
        this.isChecking.set(false);
        if (isRefusal(error)) refuseCode(this.verificationCode);
        else this.dialogService.showError(error, false);
      },
    });
  }

  private setRequested(isRequested: boolean): void {
    this.showVerification.set(isRequested);
    this.form.lock(this.type, isRequested);
    if (this.rules.alsoLocks) this.form.lock(this.rules.alsoLocks, isRequested);
    if (!this.verificationCode.value) this.verificationCode.reset();
  }
}
