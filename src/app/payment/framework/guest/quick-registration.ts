import { Injectable, inject } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { type Observable, catchError } from 'rxjs';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { LostAnswer } from '../../../core/http/lost-answer';
import { type ContactFields, LoginRequests } from '../../../core/member/login-requests';
import { PlatformService } from '../../../core/platform/platform.service';
import { type ContactType, contactTypeOf } from '../../../model/forms/contact-type';
import type { Member } from '../../../model/member/member';

export type QuickRegFlow = 'quickRegLogin' | 'quickRegNewMember' | 'skip';

/** Lets a guest sign in, or become a member, with the contact form of the payment. The host runs the steps before it starts paying. */
@Injectable({ providedIn: 'root' })
export class QuickRegistration {
  private readonly context = inject(AppContext);
  private readonly memberContext = inject(MemberContext);
  private readonly settings = inject(SettingManager);
  private readonly platformService = inject(PlatformService);
  private readonly loginService = inject(LoginRequests);
  private readonly lostAnswer = new LostAnswer();

  get openQuickRegFeature(): boolean {
    return this.settings.get('openQuickRegFeature', false);
  }

  /** What tells one member from another. */
  get crmVerificationType(): ContactType {
    return contactTypeOf(this.context);
  }

  isRegistered(form: FormGroup): boolean | null {
    return form.value.isRegistered ?? null;
  }

  /** A guest of whom the backend has told whether they have an account. */
  isOffered(form: FormGroup): boolean {
    return this.openQuickRegFeature && this.memberContext.isGuest() && this.isRegistered(form) !== null;
  }

  flow(form: FormGroup): QuickRegFlow {
    if (!this.isOffered(form)) return 'skip';
    if (this.isRegistered(form)) return form.value.memberPassword ? 'quickRegLogin' : 'skip';
    return form.value.password ? 'quickRegNewMember' : 'skip';
  }

  lacksPassword(form: FormGroup): boolean {
    return this.isOffered(form) && this.flow(form) === 'skip';
  }

  /** The fields by which the programme knows its members. */
  identity({ value: { email, phone, countryCode } }: FormGroup): ContactFields {
    const type = this.crmVerificationType;
    if (type === 'email' && email) return { email };
    return type === 'phone' && phone ? { phone, countryCode } : {};
  }

  logIn({ value }: FormGroup, password: string = value.memberPassword): Observable<Member> {
    const type = this.crmVerificationType;
    const username = type === 'email' ? value.email : value.phone;
    return this.loginService.quickRegLogin(username, password, type, value.countryCode, this.context.brandId);
  }

  /** An account whose answer was lost is there already, and has this password. */
  register(form: FormGroup): Observable<Member> {
    const { password, marketingBrand } = form.value;
    const fields = {
      password,
      marketingBrand,
      ...this.identity(form),
      joinChannel: this.platformService.getChannel(),
    };
    return this.loginService
      .quickRegistration(fields, this.context.brandId, this.crmVerificationType)
      .pipe(catchError(this.lostAnswer.orFail(() => this.logIn(form, password))));
  }

  completeProfile({ value }: FormGroup): Observable<Member> {
    const [name, phone, countryCode, email] = value.completeProfileWithPaymentInfo
      ? [value.name, value.phone, value.countryCode, value.email]
      : [
          value.completeProfileName,
          value.completeProfilePhone,
          value.completeProfileCountryCode,
          value.completeProfileEmail,
        ];
    return this.loginService.editMemberPUT({
      nickname: name?.trim(),
      phone,
      countryCode,
      email: email?.trim(),
    });
  }
}
