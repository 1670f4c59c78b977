/*
 * Checks that `guestLogin` leaves a signed-in guest in the member context, wherever the answer
 * carries the session. Both answers must lead to the same three facts.
 */
import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import { MemberContext } from '../../../core/context/member-context';
import { GuestLoginService } from './guest-login.service';

const guest = { id: 9, guest: true };

it.each([
  ['beside the guest', { sessionId: 'g9', data: guest }],
  ['in their record', { data: { ...guest, sessionId: 'g9' } }],
])('gives a guest the session that the backend names %s', (_, answer) => {
  const { http } = startCore({ groupId: 1, brandId: 10 });
  TestBed.inject(GuestLoginService).guestLogin().subscribe();
  // The context is read only after this, since the member is set while the answer passes through.
  http.expectOne(({ url }) => url.endsWith('/devicelogin.json')).flush(answer);
  const members = TestBed.inject(MemberContext);
  expect([members.isGuest(), members.isSignedIn(), members.member?.sessionId]).toEqual([true, true, 'g9']);
});
