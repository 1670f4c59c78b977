import { Observable, catchError, firstValueFrom, map, of } from 'rxjs';
import { Data } from '../../model/data';
import { Member } from '../../model/member/member';
import { authenticationHost } from '../config/authentication-host';
import { Envelope, RequestBuilder, type RequestFields, RequestParams } from '../http/request-builder';

type Options = Omit<RequestFields, 'url'> & { auth?: boolean };

/** The member requests. Made within an injection context. */
export class MemberApi {
  private readonly requestBuilder = new RequestBuilder();

  login(username: string, password: string, sms?: string): Observable<Member> {
    return this.oauth({ username, password, client: 'console', sms });
  }

  glogin(googleId: string, token: string): Observable<Member> {
    return this.oauth({ googleId, token, grant_type: 'google' });
  }

  signup(fields: RequestParams): Observable<Member> {
    return this.send('/api/v1/mass/signup.json', { params: { ...fields } }).pipe(map(toMember));
  }

  /** Null when the session is nobody's. */
  getMember(sid: string): Observable<Member | null> {
    return this.send('/api/v1/store/member/me.json', { method: 'get', headers: { sid } }).pipe(
      map((answer) => (answer?.data ? toMember(answer) : null)),
    );
  }

  requestPassword(email: string, host: string): Observable<Envelope> {
    return this.send('/api/v1/store/password.json', { params: { email, host, action: 'request' } });
  }

  resetPassword(token: string, password: string): Observable<Envelope> {
    const params = { token, password, confirm: password, action: 'reset' };
    return this.send('/api/v1/store/password.json', { params });
  }

  logout(): Observable<Envelope> {
    return this.send('/api/v1/store/logout.json', { method: 'get', auth: true });
  }

  /** Never fails. */
  nativeLogout(brandId: number | string | undefined, app: string): Promise<Envelope | null> {
    const answer = this.send('/api/v1/store/logout.json', { params: { brandId, app }, auth: true });
    return firstValueFrom(answer.pipe(catchError(() => of(null))), { defaultValue: null });
  }

  invite(body: unknown): Observable<Envelope> {
    return this.send('/api/v1/cms/team.json?action=create', { body, auth: true });
  }

  setup(token: string, body: unknown): Observable<Envelope> {
    const url = `/api/v1/cms/team.json?action=setup&token=${encodeURIComponent(token)}`;
    return this.send(url, { method: 'put', body });
  }

  updateRoles(body: unknown): Observable<unknown> {
    const answer = this.send('/api/v1/cms/team.json?action=update', { body, auth: true });
    return answer.pipe(map(({ data }) => data));
  }

  adminResetPassword(memberId: number | string, password: string): Observable<unknown> {
    const params = { memberId, password, confirm: password, action: 'reset' };
    const answer = this.send('/api/v1/cms/password.json', { params, auth: true });
    return answer.pipe(map((envelope) => envelope['success']));
  }

  private oauth(params: RequestParams): Observable<Member> {
    const answer = this.send(`${authenticationHost()}/api/v1/oauth/login.json`, { params });
    return answer.pipe(map((envelope) => Data.toData(Member, envelope.data ?? envelope)));
  }

  private send(url: string, { auth = false, ...options }: Options): Observable<Envelope> {
    return this.requestBuilder.send({ method: 'post', url, ...options }, auth);
  }
}

function toMember({ data }: Envelope): Member {
  return Data.toData(Member, data as object);
}
