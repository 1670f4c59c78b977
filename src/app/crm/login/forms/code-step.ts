import { computed, inject, signal } from '@angular/core';
import { type FormControl, Validators } from '@angular/forms';
import { type Observable, Subject, takeUntil } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { isRefusal } from '../../../core/http/request-builder';
import type { CodeVerification } from '../../../core/member/login-requests';
import type { ContactType } from '../../../model/forms/contact-type';
import { type Contact, otpLengthOf, refuseCode, textControl } from './controls';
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
  /** The field opens only by a step back, not with the end of the countdown. */
  staysLocked?: boolean;
  /** With this the button is never disabled: it sends a code whenever the form is ready, and calls this when it isn't. */
  whenNotReady?(): void;
  /** Of a code, where the programme names none. */
  usualLength?: number;
}

/**
 * "doubtful": the form was refused, so the proof may have become too old for it, or the contact be somebody else's. It still serves for
 * another try, until another code has been sent.
 */
export type Proof = 'none' | 'asked' | 'checking' | 'done' | 'doubtful';

/**
 * Proves the phone or the e-mail address of a profile form: it sends a code, and checks it once it is typed. The field is locked until
 * another code may be asked for; whoever changes it then begins anew.
 */
export class CodeStep {
  readonly length: number;
  readonly verificationCode: FormControl<string>;
  readonly countdown = new Countdown();
  readonly proof = signal<Proof>('none');
  /** A code is on its way, perhaps another one. */
  readonly isOtpLoading = signal(false);
  readonly showVerification = computed(() => this.proof() !== 'none');
  readonly isProven = computed(() => ['done', 'doubtful'].includes(this.proof()));
  /** Tells the backend that the code was right. */
  token?: string;

  private readonly dialogService = inject(DialogService);
  /** The field opens while nothing is on its way and another code may be asked for. */
  private readonly isLocked = computed(() => {
    const isWaiting = this.isOtpLoading() || this.countdown.left() > 0;
    const isKept = this.proof() === 'asked' && !!this.rules.staysLocked;
    return isWaiting || isKept || this.proof() === 'checking' || !this.isOpen;
  });
  private readonly begunAnew = new Subject<void>();
  private sentTo = '';
  private readonly beginAnew = () => {
    this.begunAnew.next();
    this.countdown.stop();
    this.isOtpLoading.set(false);
    this.verificationCode.reset();
    this.proof.set('none');
    this.lockField();
  };

  constructor(
    readonly type: ContactType,
    private readonly form: ProfileForm,
    private readonly requests: CodeRequests,
    private readonly seconds = 30,
    readonly rules: CodeRules = {},
  ) {
    this.length = otpLengthOf(inject(AppContext).crm, rules.usualLength);
    this.verificationCode = textControl('', Validators.required, Validators.minLength(this.length));
    form.group.valueChanges.subscribe(() => {
      if (this.showVerification() && this.isOpen && this.account !== this.sentTo) this.beginAnew();
    });
  }

  /** Opens a mistyped field again. Nothing but the code is lost. */
  get undo(): (() => void) | null {
    return this.isLocked() && this.isOpen ? this.beginAnew : null;
  }

  get canAsk(): boolean {
    if (this.rules.whenNotReady) return true;
    const isWaiting = this.isOtpLoading() || this.countdown.left() > 0;
    return !isWaiting && this.isOpen && this.isReady;
  }

  private get isOpen(): boolean {
    return this.proof() !== 'done';
  }

  private get account(): string {
    const { email, countryCode, phone } = this.form.contact;
    return this.type === 'email' ? email : `${countryCode} ${phone}`;
  }

  private get isReady(): boolean {
    return this.form.hasValidContact(this.type) && (this.rules.isReady?.() ?? true);
  }

  getOtp(): void {
    if (!this.canAsk || this.isOtpLoading()) return;
    if (!this.isReady) return this.rules.whenNotReady?.();
    const isFirst = this.proof() === 'none';
    this.sentTo = this.account;
    if (isFirst) this.proof.set('asked');
    if (!this.verificationCode.value) this.verificationCode.reset();
    this.isOtpLoading.set(true);
    this.countdown.start(this.seconds, () => this.lockField());
    this.lockField();
    this.requests
      .send(this.form.contact)
      .pipe(takeUntil(this.begunAnew))
      .subscribe({
        next: () => {
          this.isOtpLoading.set(false);
          if (this.proof() === 'doubtful') {
            this.verificationCode.reset();
            this.proof.set('asked');
          }
          this.lockField();
        },
        error: (error: unknown) => {
          this.isOtpLoading.set(false);
          this.countdown.stop();
          // After a failed repetition, the first code is still good.
          if (isFirst && this.proof() === 'asked') this.proof.set('none');
          this.lockField();
          this.dialogService.showError(error, false);
        },
      });
  }

  handleVerifyCodeInput(): void {
    const code = this.verificationCode.value.trim();
    if (code.length < this.length || this.proof() === 'checking' || this.isProven()) return;
    this.proof.set('checking');
    this.lockField();
    this.requests
      .verify(this.form.contact, code)
      .pipe(takeUntil(this.begunAnew))
      .subscribe({
        next: (answer) => {
          this.token = answer?.token;
          this.proof.set('done');
          this.countdown.stop();
          this.lockField();
        },
        error: (error: unknown) => {
          this.proof.set('asked');
          this.lockField();
          if (isRefusal(error)) refuseCode(this.verificationCode);
          else this.dialogService.showError(error, false);
        },
      });
  }

  /** The form was refused. */
  doubt(): void {
    if (!this.isProven()) return;
    this.proof.set('doubtful');
    this.lockField();
  }

  private lockField(): void {
    this.form.lock(this.type, this.isLocked());
    if (this.rules.alsoLocks) this.form.lock(this.rules.alsoLocks, this.isLocked());
  }
}
