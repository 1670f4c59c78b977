import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { edition } from '../config/edition';
import { MemberContext } from '../context/member-context';
import { RoutingService } from '../routing/routing.service';
import { CrmRoutingService } from './crm-routing.service';

describe('CrmRoutingService', () => {
  it('trusts only secure links to our own sites', () => {
    startCore();
    const crm = TestBed.inject(CrmRoutingService);
    const own = edition.allowedDomains[0];
    const trusted = [`https://${own}/a`, `HTTPS://Order.${own.toUpperCase()}:8443/a?b`];
    const others = [
      `http://${own}/a`,
      own,
      'https://evil.example/a',
      `https://evil.example#x.${own}`,
      `https://evil.example\\@${own}`,
      `https://${own}@evil.example`,
      `https://evil${own}`,
    ];
    expect([...trusted, ...others].filter((url) => crm.isValidQR(url))).toEqual(trusted);
  });

  it('opens the pages of a brand, or of a group of brands', () => {
    startCore({ groupId: 3 });
    const crm = TestBed.inject(CrmRoutingService);
    const open = vi.spyOn(TestBed.inject(RoutingService), 'navigateModal').mockReturnValue();
    crm.goMembership({ tab: 1 });
    TestBed.inject(MemberContext).brandId = 5;
    crm.goMembership();
    expect(open.mock.calls.map(([path, , extras]) => [path, extras?.queryParams])).toEqual([
      ['crm/group/3/membership', { tab: 1 }],
      ['crm/brand/5/membership', {}],
    ]);
  });

  it('adds the session of an active member to the code of a table', () => {
    startCore({ groupId: 3, brandId: 5 });
    const crm = TestBed.inject(CrmRoutingService);
    const opened: string[] = [];
    let text = `https://${edition.allowedDomains[0]}/scan?table=4`;
    Object.assign(TestBed.inject(MemberContext), {
      membership: { status: 'active' },
      app: {
        externalService: {
          scanQR: (answer: (result: object) => void) => answer({ data: text }),
          openExternalBrowser: (url: string) => opened.push(url),
        },
      },
    });
    const pages = vi.spyOn(TestBed.inject(RoutingService), 'openPage').mockReturnValue();
    vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue();
    vi.spyOn(crm['configs'], 'getSessionId').mockReturnValue('sid-1');
    crm.goOrderDinein();
    text = 'https://evil.example/scan';
    crm.goOrderDinein();
    expect(opened).toEqual([`https://${edition.allowedDomains[0]}/scan?table=4&session=sid-1`]);
    expect(pages).toHaveBeenCalledExactlyOnceWith('crm/brand/5/ordering/dinein', {
      state: { invalidQr: true },
    });
  });
});
