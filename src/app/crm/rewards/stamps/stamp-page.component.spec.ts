import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import type { Member } from '../../../model/member/member';
import StampPageComponent from './stamp-page.component';

it('asks for the cards that the answer of a login lacks, and again after a failure', async () => {
  const { http } = startCore({ groupId: 1, brandId: 10, brand: { id: 10 }, crm: { id: 4 } });
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.inject(AppContext);
  const member = { id: 7, sessionId: 'member', membership: { id: 1 } } as unknown as Member;
  TestBed.inject(MemberContext).setMember(member);
  const fixture = TestBed.createComponent(StampPageComponent);
  const page = fixture.nativeElement as HTMLElement;
  const request = () => vi.waitFor(() => http.expectOne(({ url }) => url.includes('crm/member')));
  const draw = () => {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  };

  (await request()).flush('No', { status: 500, statusText: 'No' });
  draw();
  expect(page.textContent).not.toContain('crm.stamps.no-card');
  page.querySelector<HTMLElement>('app-state button')!.click();
  const stampCards = [{ enabled: true, stamps: 1, template: { max: 10 } }];
  (await request()).flush({ data: { ...member, membership: { id: 1, stampCards } } });
  draw();
  expect(page.querySelectorAll('app-stamp-card')).toHaveLength(1);
});
