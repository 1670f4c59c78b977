import { ChangeDetectorRef, DestroyRef, inject } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { type Subscription, audit, filter, merge } from 'rxjs';
import { SettingManager } from '../../../core/config/setting-manager';
import { MemberContext } from '../../../core/context/member-context';
import { type AccountCheck, type ContactFields, LoginRequests } from '../../../core/member/login-requests';
import { OrderManager } from '../../../engine/order/order-manager';
import { QuickRegistration } from './quick-registration';

/**
 * Asks the backend whether the contact in the form has an account, and whether it is in the green-points programme. Made within the
 * injection context of the form's component.
 */
export class RegistrationCheck {
  private readonly memberContext = inject(MemberContext);
  private readonly orderManager = inject(OrderManager);
  private readonly loginService = inject(LoginRequests);
  private readonly quickRegistration = inject(QuickRegistration);
  private readonly view = inject(ChangeDetectorRef);
  private readonly enableSylvo = inject(SettingManager).get('enableSylvo', false);

  /** The phone, with its calling code, or the address last asked about. */
  private lastCheckedValue: string | null = null;
  private question?: Subscription;
  private prefills?: Subscription;

  constructor(private readonly form: () => FormGroup) {
    inject(DestroyRef).onDestroy(() => {
      this.question?.unsubscribe();
      this.prefills?.unsubscribe();
    });
  }

  /** For a form that comes prefilled, or that the page fills in later from its own fields. */
  start(): void {
    this.lastCheckedValue = null;
    this.checkPrefilled();
    const controls = ['phone', 'email'].flatMap((name) => this.form().get(name) ?? []);
    this.prefills?.unsubscribe();
    this.prefills = merge(
      ...controls.map((control) => control.valueChanges.pipe(filter(() => control.pristine))),
    )
      // The group takes the value only after its control has told of it.
      .pipe(audit(() => Promise.resolve()))
      .subscribe(() => this.checkPrefilled());
  }

  phoneChanged(): void {
    if (!this.registersBy('phone') && !this.enableSylvo) return;
    const form = this.form();
    const [phone, code] = [form.get('phone'), form.get('countryCode')];
    const isComplete =
      phone?.value && phone.valid && code?.value && code.valid && !form.hasError('phoneInvalid');
    this.follow(isComplete ? code.value + phone.value : null);
  }

  emailChanged(): void {
    const email = this.form().get('email');
    if (this.registersBy('email')) this.follow(email?.valid ? email.value : null);
  }

  private checkPrefilled(): void {
    const { phone, email } = this.form().value;
    if (phone) this.phoneChanged();
    if (email) this.emailChanged();
  }

  private registersBy(type: string): boolean {
    return this.quickRegistration.openQuickRegFeature && this.quickRegistration.crmVerificationType === type;
  }

  private follow(value: string | null): void {
    if (!this.memberContext.isGuest() || (value && value === this.lastCheckedValue)) return;
    this.lastCheckedValue = value || null;
    // A late answer about another number must not decide for this one.
    this.question?.unsubscribe();
    if (value) this.checkIsRegistered();
    else this.setRegistered(null);
  }

  private checkIsRegistered(): void {
    const { phone, countryCode, email } = this.form().value;
    const type = this.quickRegistration.crmVerificationType;
    const fields: ContactFields = {
      ...((type === 'phone' || this.enableSylvo) && { phone: phone ?? '', countryCode }),
      ...(type === 'email' && { email: email ?? '' }),
    };
    const { store } = this.orderManager;
    this.question = this.loginService.checkIsRegister(store?.brandId, store?.id, fields).subscribe({
      next: (answer) => this.take(answer ?? {}, type),
      error: () => {
        this.lastCheckedValue = null;
        this.setRegistered(null);
      },
    });
  }

  private take({ exist, gm = null }: AccountCheck, type: string): void {
    this.setRegistered(!!(type === 'email' ? exist?.email : type === 'phone' && exist?.phone));
    if (!this.enableSylvo) return;
    if (this.memberContext.member) this.memberContext.member.gm = gm;
    this.memberContext.next('gm', gm);
  }

  private setRegistered(isRegistered: boolean | null): void {
    this.form().get('isRegistered')?.setValue(isRegistered);
    this.view.markForCheck();
  }
}
