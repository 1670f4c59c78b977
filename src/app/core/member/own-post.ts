import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, catchError, defer, map, of, switchMap } from 'rxjs';
import { ConfigService } from '../config/config.service';
import { AppContext } from '../context/app-context';
import { MemberContext } from '../context/member-context';
import { Owners } from '../events/owners';
import { DataService } from '../http/data.service';
import { type Envelope, isOfOtherSession, isSessionRefused } from '../http/request-builder';
import { MemberContextManager } from './member-context-manager';

/** What orders or pays goes out in the name of whoever has tapped, or not at all. */
@Injectable({ providedIn: 'root' })
export class OwnPost {
  private readonly configs = inject(ConfigService);
  private readonly context = inject(AppContext);
  private readonly dataService = inject(DataService);
  private readonly manager = inject(MemberContextManager);
  private readonly members = inject(MemberContext);
  private readonly translate = inject(TranslateService);
  /** How many people have left. */
  private leaves = 0;

  constructor() {
    inject(Owners).onEnd('person', () => this.leaves++);
  }

  /** Once the backend has said whose a host container's new session is: true if nobody has left meanwhile. */
  isSame(): Observable<boolean> {
    return defer(() => {
      const { leaves } = this;
      return this.makeSure().pipe(map(() => leaves === this.leaves));
    });
  }

  /** Whoever is here now: to be noted at a tap whose post has to wait. */
  get person(): number {
    return this.leaves;
  }

  /** Goes out once more where the session was refused, but the same member has another one by now. */
  post(address: string, body: object, person = this.person): Observable<Envelope> {
    const { configs, dataService } = this;
    const wasMember = this.members.isMember();
    // An order names it, too. A table's bill has one of its own.
    const { session: named } = body as { session?: string };
    const isNamed = !!named && named === configs.getSessionId();
    const attempt = (isLast: boolean): Observable<Envelope> =>
      // A saved order waits for answers first, and the host may have told of a session by then.
      defer(() => this.makeSure()).pipe(
        // Nothing has gone out. A session that has ended is told as such.
        catchError((error: unknown) => {
          throw isSessionRefused(error) ? error : { status: 400 };
        }),
        switchMap(() => {
          if (person !== this.person)
            throw {
              status: 400,
              error: { message: this.translate.instant('global.auth-error-msg') as string },
            };
          const session = configs.getSessionId();
          return dataService.postWithBody(address, isNamed ? { ...body, session } : body);
        }),
        catchError((error: { status?: number }) => {
          const isRenewed = wasMember && this.members.isMember() && isOfOtherSession(error);
          if (isLast || !isRenewed || error.status !== 401) throw error;
          return attempt(true);
        }),
      );
    return attempt(false);
  }

  /** However often the host tells of another session meanwhile. */
  private makeSure(): Observable<unknown> {
    const { configs, context, manager } = this;
    if (!manager.isUnsure) return of(null);
    const sessionId = configs.getSessionId();
    const isCurrent = () => sessionId === configs.getSessionId();
    return manager.refreshMember({ brandId: context.crm?.brandId, groupId: context.groupId }).pipe(
      catchError((error: unknown) => {
        if (isCurrent()) throw error;
        return of(null);
      }),
      switchMap((member) => {
        if (!isCurrent()) return this.makeSure();
        if (!member) throw new Error('The backend names nobody for this session');
        return of(member);
      }),
    );
  }
}
