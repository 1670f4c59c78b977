import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { DataService } from '../../../core/http/data.service';
import type { RequestParams } from '../../../core/http/request-builder';
import { type AccountCheck, checkUrl, memberUrl, passwordUrl } from '../../../core/member/login-requests';
import type { ContactType } from '../../../model/forms/contact-type';
import type { Member } from '../../../model/member/member';
import type { Contact } from '../forms/controls';
import type { ResetRequests } from '../forms/password-reset.component';

/** The requests of a card programme, which knows its members by either their phone or their e-mail address. */
@Injectable({ providedIn: 'root' })
export class QuantrelRequests {
  private readonly context = inject(AppContext);
  private readonly dataService = inject(DataService);

  get verificationType(): ContactType {
    return this.context.crm?.verificationType === 'phone' ? 'phone' : 'email';
  }

  /** The part of a contact that names the account. */
  identity({ email, countryCode, phone }: Contact): Partial<Contact> {
    return this.verificationType === 'phone' ? { countryCode, phone } : { email };
  }

  login(contact: Contact, password: string): Observable<Member | null> {
    const { email, countryCode, phone } = this.identity(contact);
    const { brand, group } = this.context;
    return this.dataService.postWithParams('/api/v1/crm/login.json', {
      username: phone ?? email,
      countryCode,
      password,
      type: 'crm',
      brandId: brand?.id,
      groupId: group?.id,
    });
  }

  /** The steps of one reset. The code belongs to the card that the first answer has named. */
  passwordReset(): ResetRequests {
    let first: { cardNo?: string; contact: Contact } | undefined;
    const send = (action: string, contact: Contact | undefined, fields: RequestParams = {}) =>
      this.dataService.postWithParams<{ cardNo?: string; token?: string } | null>(passwordUrl, {
        action,
        type: this.verificationType,
        crmId: this.context.crm?.id,
        ...(contact && this.identity(contact)),
        ...fields,
      });
    return {
      requestOtp: (contact) =>
        send('requestOtp', contact).pipe(tap((answer) => (first ??= { cardNo: answer?.cardNo, contact }))),
      verifyByOtp: (contact, token) =>
        send('verifyByOtp', contact, { cardNo: first?.cardNo, token }).pipe(map((answer) => answer?.token)),
      resetByOtp: (token, password, confirm) =>
        send('resetByOtp', first?.contact, { token, password, confirm }),
    };
  }

  /** Sends a code; the account exists once that is verified. */
  register(fields: RequestParams): Observable<unknown> {
    const { brandId } = this.context;
    return this.dataService.postWithParams(memberUrl, {
      ...fields,
      verify: 'before',
      type: this.verificationType,
      brandId,
    });
  }

  checkCard(code: string): Observable<AccountCheck | null> {
    return this.dataService.postWithParams(checkUrl, {
      brandId: this.context.brandId,
      code,
    });
  }

  bindCard(memberId: string, token: string, fields: RequestParams): Observable<unknown> {
    return this.dataService.putWithParams(memberUrl, {
      brandId: this.context.brandId,
      token,
      memberId,
      ...fields,
    });
  }

  verifyBinding(contact: Contact, code: string): Observable<unknown> {
    const fields = { action: 'verify', brandId: this.context.brandId, ...this.identity(contact), code };
    return this.dataService.postWithParams(this.codeUrl, fields);
  }

  resendBindingCode(contact: Contact): Observable<unknown> {
    const fields = { ...this.identity(contact), crmId: this.context.crm?.id, groupId: this.context.groupId };
    return this.dataService.postWithParams(`${this.codeUrl}?action=resend`, fields);
  }

  private get codeUrl(): string {
    return `/api/v1/crm/${this.verificationType === 'phone' ? 'smsverify' : 'emailverify'}.json`;
  }
}
