import { inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { AppContext } from '../../../core/context/app-context';
import type { ContactType } from '../../../model/forms/contact-type';
import { phoneGroupValidator } from '../../../model/forms/member-validators';
import { type Contact, otpLengthOf, textControl } from '../forms/controls';

/** The account check, the password or code, the code of an unfinished account. */
export type Stage = 1 | 2 | 3;

interface Checked {
  /** Whom it is about. */
  account: string;
  flow: string[];
  isNewMembership: boolean;
}

/** What the guest has typed into the login, and how far it has come. It outlasts the pages that open above the login. */
export class LoginEntries {
  private readonly context = inject(AppContext);
  private readonly lastCheck = signal<Checked | null>(null);

  readonly stage = signal<Stage>(1);
  readonly emailLoginForm = new FormGroup(this.emailControls());
  readonly phoneLoginForm = new FormGroup(
    this.phoneControls(),
    phoneGroupValidator(this.context.form?.regFields),
  );
  readonly emailPasswordForm = new FormGroup({ ...this.emailControls(), ...this.secretControls() });
  readonly phonePasswordForm = new FormGroup(
    { ...this.phoneControls(), ...this.secretControls() },
    phoneGroupValidator(this.context.form?.regFields),
  );
  readonly referralCode = textControl('');
  readonly recieveBrandInfo = new FormControl(false, { nonNullable: true });
  /** The account that a code has gone to. */
  readonly codeSentTo = signal('');

  constructor(
    public loginType: ContactType,
    private readonly startsAtCredentials: boolean,
  ) {
    if (startsAtCredentials) this.stage.set(2);
  }

  get emailForm(): FormGroup {
    return this.stage() === 1 ? this.emailLoginForm : this.emailPasswordForm;
  }

  get phoneForm(): FormGroup {
    return this.stage() === 1 ? this.phoneLoginForm : this.phonePasswordForm;
  }

  /** The form in view. */
  get form(): FormGroup {
    return this.loginType === 'email' ? this.emailForm : this.phoneForm;
  }

  get secrets(): Record<'password' | 'verificationCode', FormControl<string>> {
    return (this.loginType === 'email' ? this.emailPasswordForm : this.phonePasswordForm).controls;
  }

  get contact(): Contact {
    const { countryCode, phone } = this.phoneForm.getRawValue();
    return { email: this.emailForm.getRawValue().email, countryCode, phone };
  }

  /** The e-mail address or the phone, as a text. */
  get account(): string {
    const { email, countryCode, phone } = this.contact;
    return this.loginType === 'email' ? email : `${countryCode} ${phone}`;
  }

  /** A check says nothing about an account that was typed afterwards. */
  get checked(): Checked | null {
    return this.lastCheck()?.account === this.account ? this.lastCheck() : null;
  }

  get isNewMembership(): boolean {
    return !!this.checked?.isNewMembership;
  }

  /** Marks what is wrong with it. */
  confirmContact(): boolean {
    const controls = this.contactControls();
    for (const control of controls) control.markAsTouched();
    return !controls.some(({ invalid }) => invalid) && !this.form.hasError('phoneInvalid');
  }

  /** An answer without a flow leaves the earlier one. */
  noteCheck(flow: string[] | undefined, isNewMembership: boolean): string[] {
    flow ??= this.checked?.flow ?? [];
    this.lastCheck.set({ account: this.account, flow, isNewMembership });
    return flow;
  }

  /** The checked account comes along, and is fixed unless the guest has typed it at the credentials. */
  enter(stage: 2 | 3): void {
    const { contact } = this;
    this.stage.set(stage);
    this.form.patchValue(contact);
    const isFixed = stage === 3 || !this.startsAtCredentials;
    for (const control of this.contactControls()) control[isFixed ? 'disable' : 'enable']();
  }

  private contactControls() {
    return (this.loginType === 'email' ? ['email'] : ['countryCode', 'phone']).map(
      (name) => this.form.controls[name],
    );
  }

  private emailControls() {
    return { email: textControl('', Validators.required, Validators.email) };
  }

  private phoneControls() {
    return {
      countryCode: textControl(this.context.form?.countryCode, Validators.required),
      phone: textControl('', Validators.required),
    };
  }

  private secretControls() {
    return {
      password: textControl('', Validators.required),
      verificationCode: textControl(
        '',
        Validators.required,
        Validators.minLength(otpLengthOf(this.context.crm)),
      ),
    };
  }
}
