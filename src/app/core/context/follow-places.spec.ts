import { TestBed } from '@angular/core/testing';
import { settle, startCore } from '../../../testing/core';
import type { Member } from '../../model/member/member';
import { SubscribeService } from '../events/subscribe.service';
import { MemberContextManager } from '../member/member-context-manager';
import { encryptText, getSnapshotPassphrase } from '../storage/snapshot-cipher';
import { StorageService } from '../storage/storage.service';
import { FollowPlaces } from './follow-places';
import { MemberContext } from './member-context';
import { OrderContext } from './order-context';

const mei = { member: { id: 7, sessionId: 'mei' }, session: 'mei' };
const guest = { id: 9, sessionId: 'guest', guest: true } as unknown as Member;

afterEach(() => vi.unstubAllGlobals());

it.each([
  ['where they come back to it', () => undefined, true],
  ['not in the middle of a payment', () => (TestBed.inject(OrderContext).isPaying = true), false],
  ['not in a host container', () => vi.stubGlobal('isSDK', 1), false],
])("a guest's page takes over whom another tab has signed in: %s", async (_, prepare, isTaken) => {
  startCore({ groupId: 1, brandId: 10, seed: 'seed' });
  const members = TestBed.inject(MemberContext);
  TestBed.inject(FollowPlaces);
  TestBed.inject(MemberContextManager).setMemberData(guest);
  await settle();
  const snapshot = encryptText(getSnapshotPassphrase()!, JSON.stringify(mei));
  await TestBed.inject(StorageService).setStorage(TestBed.inject(SubscribeService).getMemberKey(), snapshot);
  prepare();
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  document.dispatchEvent(new Event('visibilitychange'));
  await settle();
  expect(members.member?.id).toBe(isTaken ? 7 : 9);
});
