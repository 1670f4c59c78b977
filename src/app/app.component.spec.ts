import { TestBed } from '@angular/core/testing';
import { startCore } from '../testing/core';
import { AppComponent } from './app.component';
import { MemberContext } from './core/context/member-context';
import { DialogService } from './core/dialog/dialog.service';
import { MemberContextManager } from './core/member/member-context-manager';
import type { Member } from './model/member/member';

it('ends an expired sign-in at once, however long the backend takes to hear that the phone has signed out', async () => {
  startCore({ groupId: 1, brandId: 10 });
  TestBed.runInInjectionContext(() => new AppComponent());
  const members = TestBed.inject(MemberContext);
  members.setMember({ id: 7, sessionId: 's7' } as Member);
  const tell = vi
    .spyOn(TestBed.inject(MemberContextManager), 'nativeLogout')
    .mockReturnValue(new Promise(() => undefined));
  DialogService.logoutHandler?.();
  await vi.waitFor(() => expect(members.isMember()).toBe(false));
  expect(tell).toHaveBeenCalledOnce();
});
