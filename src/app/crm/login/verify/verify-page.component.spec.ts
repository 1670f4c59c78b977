import { TestBed } from '@angular/core/testing';
import { ROUTER_CONFIGURATION, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { startCore } from '../../../../testing/core';
import { ConfigService } from '../../../core/config/config.service';
import { MemberContext } from '../../../core/context/member-context';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { addressKey, cleanAddress, hasAddressKeys } from '../../../core/storage/address-keys';
import type { Member } from '../../../model/member/member';
import { VerifyModule } from '../../verify.module';

/** Member 7 is signed in when the browser comes back. */
async function comeBack(query: string) {
  const { http } = startCore({ groupId: 1, brandId: 10, brand: { id: 10 } }, [
    { provide: ROUTER_CONFIGURATION, useValue: { resolveNavigationPromiseOnError: true } },
  ]);
  vi.spyOn(TestBed.inject(DeepLinkService), 'saveByodMember').mockResolvedValue();
  TestBed.inject(MemberContextManager).setMemberData({ id: 7, sessionId: 's7' } as Member);
  const router = TestBed.inject(Router);
  router.resetConfig([
    { path: 'menu', children: [] },
    { path: 'auth/verify', loadChildren: () => VerifyModule },
  ]);
  const harness = await RouterTestingHarness.create(cleanAddress(`/auth/verify?${query}`));
  const who = () => [TestBed.inject(MemberContext).member?.id, TestBed.inject(ConfigService).getSessionId()];
  const arrival = (url: string) => vi.waitFor(() => expect(router.url).toBe(url));
  return { http, harness, who, arrival };
}

it.each([
  ['sid=s8&code=c&groupId=2', 'member.json?brandId=10&locale=en s8', { id: 8 }, [8, 's8']],
  ['sid=s8&groupId=2', 'member.json?brandId=10&locale=en s8', null, [7, 's7']],
  ['sid=s8&groupId=2', 'member.json?brandId=10&locale=en s8', { id: 9, guest: true }, [7, 's7']],
  [
    'code=c&groupId=2',
    'login.json?type=code&code=c&groupId=2&locale=en s7',
    { id: 8, sessionId: 's8' },
    [8, 's8'],
  ],
  ['code=c&groupId=2', 'login.json?type=code&code=c&groupId=2&locale=en s7', null, [7, 's7']],
])('%s asks %s and goes on without its secrets (%j)', async (query, asked, member, signedIn) => {
  const { http, who, arrival } = await comeBack(
    `${query}&page=${encodeURIComponent('/menu?spot=A%201&key=a=b')}`,
  );
  const sent = http.expectOne(() => true);
  expect(`${sent.request.urlWithParams} ${sent.request.headers.get('sid')}`).toBe(`/api/v1/crm/${asked}`);
  if (member) sent.flush({ data: member });
  else sent.flush(null, { status: 401, statusText: 'No' });
  await arrival('/menu?groupId=2&spot=A%201&key=a%3Db');
  expect([who(), hasAddressKeys()]).toEqual([signedIn, false]);
});

it('does not use a code that names neither brand nor group', async () => {
  const { http, arrival } = await comeBack('code=c&page=/menu');
  await arrival('/menu');
  http.expectNone(() => true);
});

it.each(['sid=s8', 'code=c&page=https://elsewhere.example/'])(
  'says so when %s leads nowhere',
  async (query) => {
    const { harness, who } = await comeBack(query);
    await vi.waitFor(() => {
      harness.detectChanges();
      expect(harness.routeNativeElement?.textContent).toContain('OAuth Error');
    });
    expect([who(), addressKey('code')]).toEqual([[7, 's7'], null]);
  },
);
