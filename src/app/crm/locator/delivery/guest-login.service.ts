/*
 * Logs the device in with the brand and sets the answered guest as the context's member, whom it
 * also hands to the caller.
 */
import { Injectable } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { BaseCrmService } from '../../../core/context/base-crm.service';
import { Data, type Json } from '../../../model/data';
import { Member } from '../../../model/member/member';

/** Gives a guest the session that saved addresses need. */
@Injectable({ providedIn: 'root' })
export class GuestLoginService extends BaseCrmService {
  guestLogin(): Observable<Member | null> {
    const { context, configs, requestBuilder } = this;
    const params = { deviceId: configs.getDeviceId(), brandId: context.brandId };
    return requestBuilder
      .send<{ sessionId?: string; data?: Json }>({
        method: 'post',
        url: '/api/v1/store/devicelogin.json',
        params,
      })
      .pipe(
        map(({ sessionId, data }) => {
          // Whoever has signed in meanwhile stays.
          if (context.isSignedIn()) return context.member;
          // A session beside the record is spread last and wins, and without one the record's own
          // stays: 'g9' beside `{ id: 9 }` gives `{ id: 9, sessionId: 'g9' }`.
          context.setMember(Data.toData(Member, { ...data, ...(sessionId && { sessionId }) }));
          return context.member;
        }),
      );
  }
}
