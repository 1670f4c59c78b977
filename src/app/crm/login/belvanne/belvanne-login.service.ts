import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { BaseService } from '../../../core/context/base.service';
import type { Envelope, RequestParams } from '../../../core/http/request-builder';
import type { RequestMethod } from '../../../core/http/request-method';
import type { CodeVerification } from '../../../core/member/login-requests';
import { loginPath } from '../../../core/routing/login-path';
import { RoutingService } from '../../../core/routing/routing.service';
import type { Member } from '../../../model/member/member';

type MemberAnswer = Envelope<Member> | null;

/** The programme's requests, and its way to the registration. */
@Injectable({ providedIn: 'root' })
export class BelvanneLoginService extends BaseService {
  private readonly routingService = inject(RoutingService);

  login(countryCode: string, phone: string, password: string): Observable<Member | null> {
    const { brand, group, userLang, country } = this.context;
    const fields = {
      countryCode,
      username: phone,
      password,
      type: 'crm',
      brandId: brand?.id,
      groupId: group?.id,
      locale: userLang,
      country,
    };
    return this.send<MemberAnswer>('post', '/api/v1/store/login.json', fields).pipe(map(memberOf));
  }

  goRegisterPage(): void {
    this.routingService.navigateModal(loginPath(this.context, 'register'));
  }

  verifySmsCode(countryCode: string, phone: string, code: string): Observable<CodeVerification | null> {
    return this.send('post', '/api/v1/menu/member/sms.json', {
      action: 'verify',
      ...this.ids,
      countryCode,
      phone,
      code,
    });
  }

  sendRegisterData(fields: RequestParams): Observable<Member | null> {
    return this.send<MemberAnswer>('put', '/api/v1/menu/member.json', { ...this.ids, ...fields }).pipe(
      map(memberOf),
    );
  }

  private get ids(): RequestParams {
    return { brandId: this.context.brandId, crmId: this.context.crm?.id };
  }

  private send<T>(method: RequestMethod, url: string, params: RequestParams): Observable<T> {
    return this.requestBuilder.send<T>({ url, method, params }, true);
  }
}

function memberOf(answer: MemberAnswer): Member | null {
  return answer?.data ?? null;
}
