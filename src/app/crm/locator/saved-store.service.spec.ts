import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { MemberContext } from '../../core/context/member-context';
import type { Member } from '../../model/member/member';
import { SavedStoreService } from './saved-store.service';

it("brings back a member's favourite stores, and never another's", () => {
  startCore({ groupId: 1, brandId: 10 });
  const members = TestBed.inject(MemberContext);
  const stores = TestBed.inject(SavedStoreService);
  const loadedFor = (id: number) => {
    members.setMember({ id, sessionId: `s${id}` } as Member);
    stores.load();
    return stores.storeFavoriteMap;
  };
  loadedFor(7);
  stores.setStoreFavorite(101, true);
  expect([loadedFor(7), loadedFor(8)]).toEqual([{ 101: true }, {}]);
});
