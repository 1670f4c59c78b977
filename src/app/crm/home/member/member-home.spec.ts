import { ElementRef, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MAT_BOTTOM_SHEET_DATA, MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { By } from '@angular/platform-browser';
import { startCore } from '../../../../testing/core';
import { MemberContext } from '../../../core/context/member-context';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import type { Member } from '../../../model/member/member';
import { stampTotal } from '../../../model/member/stamps';
import { QrCodeComponent } from '../../../ui/widgets/qr/qr-code.component';
import { CrmHomePageComponent } from './crm-home-page.component';
import { CrmQrCodeDisplayComponent } from './crm-qr-code-display.component';
import { HomeQrCodeDisplayComponent } from './home-qr-code-display.component';
import { MemberRefresh, filterRewards } from './member-refresh';
import { NewsContentComponent } from './news-content.component';
import { RewardQrCodeDisplayComponent } from './reward-qr-code-display.component';

const signIn = (fields: object) =>
  TestBed.inject(MemberContext).setMember({ id: 7, sessionId: 's7', ...fields } as Member);

function open(component: Type<unknown>, data: object | null, member?: object) {
  const close = vi.fn();
  startCore({ brandId: 10 }, [
    { provide: MAT_BOTTOM_SHEET_DATA, useValue: data },
    { provide: MAT_DIALOG_DATA, useValue: data },
    { provide: MatBottomSheetRef, useValue: { dismiss: close } },
    { provide: MatDialogRef, useValue: { close } },
  ]);
  if (member) signIn(member);
  const fixture = TestBed.createComponent(component);
  fixture.detectChanges();
  const find = (selector: string) =>
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector);
  return { fixture, close, find };
}

afterEach(() => vi.unstubAllGlobals());

describe('the QR sheets', () => {
  const member = { membership: { qrcode: 'OWN', backendId: 'B1', id: 'M1' } };
  const [home, crm, reward] = [
    HomeQrCodeDisplayComponent,
    CrmQrCodeDisplayComponent,
    RewardQrCodeDisplayComponent,
  ];

  it.each<[string, Type<unknown>, object | null, object | undefined, string?, string?]>([
    ['the card number first', home, null, { ...member, cardNo: 'C9' }, 'OWN', 'C9'],
    ["the member's id last", home, null, { membership: { qrcode: 'OWN' } }, 'OWN', '7'],
    ['no code to a guest', home, null, undefined, undefined, undefined],
    ['a number that is handed in', crm, { qrcode: 42 }, member, '42', 'B1'],
    ['the own code for a zero', crm, { qrcode: 0 }, member, 'OWN', 'B1'],
    ['a coupon with its id', reward, { offer: { qrcode: 'R1' }, showCouponId: true }, member, 'R1', 'R1'],
    ["never the member's code for a coupon", reward, { offer: {} }, member, '', undefined],
    ["the member's code without a coupon", reward, { showCouponId: true }, member, 'OWN', undefined],
  ])('show %s', (_name, sheet, data, who, code, caption) => {
    const { fixture, find } = open(sheet, data, who);
    expect(fixture.debugElement.query(By.directive(QrCodeComponent))?.componentInstance.text()).toBe(code);
    expect(find('.qr-code-id')?.textContent).toBe(caption);
  });
});

describe('the news dialog', () => {
  it('runs nothing of its body, and hands only plain links to the hosting page', async () => {
    const openLink = vi.fn();
    vi.stubGlobal('openLink', openLink);
    const desc =
      '<a href="#a-b">odd</a>\n<a href="https://a.example/b" onclick="x()">plain</a><script>x()</script>';
    const { fixture, find, close } = open(NewsContentComponent, { desc });
    await vi.waitFor(() => {
      fixture.detectChanges();
      expect(find('.prose br')).not.toBeNull();
    });
    expect(find('script, [onclick]')).toBeNull();
    find('a')?.click();
    expect(close).not.toHaveBeenCalled();
    find('br + a')?.click();
    expect(openLink.mock.calls).toEqual([['https://a.example/b']]);
    expect(close).toHaveBeenCalled();
  });

  it.each([
    ['https://a.example', 1],
    ['http://a.example', 0],
  ])('closes on a tap on a pop-up with the link %s', (url, opened) => {
    const data = { isPopupType: true, images: { thumbnail: { url: 'a.png' } }, links: { default: { url } } };
    const { find, close } = open(NewsContentComponent, data);
    const outside = vi.spyOn(TestBed.inject(RoutingService), 'openExternalUrl').mockReturnValue();
    expect(find('article')).toBeNull();
    find('app-img')?.click();
    expect(close).toHaveBeenCalled();
    expect(outside).toHaveBeenCalledTimes(opened);
  });

  it.each([
    ['Item', ['addItem']],
    ['Category', ['enterCategory']],
    [undefined, []],
  ])('takes a promotion of the type %s along to the menu, and only once', (promotionType, wishes) => {
    const { find } = open(NewsContentComponent, { type: 'promotion', promotionId: 5, promotionType });
    const go = vi.spyOn(TestBed.inject(CrmRoutingService), 'goDirectory').mockReturnValue();
    find('.ui-btn')?.click();
    find('.ui-btn')?.click();
    expect(TestBed.inject(DeepLinkService).orderActions.map(({ action }) => action)).toEqual(wishes);
    expect(go).toHaveBeenCalledTimes(wishes.length);
  });
});

describe("the member home's figures", () => {
  const page = { provide: ElementRef, useFactory: () => new ElementRef(document.body) };

  it('counts only the stamps of running cards', () => {
    const cards = [{}, { unlimited: true }, { enabled: false }, { expired: true }, { completed: true }].map(
      (card, at) => ({ enabled: true, stamps: 2 ** at, ...card }),
    );
    expect([stampTotal(cards, false), stampTotal(cards, true)]).toEqual([3, 2]);
  });

  it('are those of whoever signs in while it is open', async () => {
    const context = { groupId: 1, brandId: 10, brand: { id: 10 }, crm: { features: ['stampcard'] } };
    const { http } = startCore(context, [page]);
    const home = TestBed.runInInjectionContext(() => new CrmHomePageComponent());
    home.ngOnInit();
    signIn({ membership: { id: 70 } });
    const membership = { id: 70, stampCards: [{ enabled: true, stamps: 5 }] };
    http
      .expectOne(({ urlWithParams }) => urlWithParams.includes('crm/member.json?brandId=10&fetchAllSc=true'))
      .flush({ data: { id: 7, membership } });
    expect(home['stampsCollected']).toBe(5);
    TestBed.inject(MemberContext).logout();
    expect(home['stampsCollected']).toBe(0);
  });

  it('keeps only offers that can be used', () => {
    const [old, recent] = [{ start: 1 }, { start: 2, expire: Date.now() + 60_000 }];
    const offers = [old, { used: true }, { expire: Date.now() - 1 }, recent];
    expect(filterRewards(offers, false)).toEqual([old, recent]);
    expect(filterRewards(offers, true)).toEqual([recent, old]);
  });

  it('are asked for once when the phone wakes up, whatever shows them, and all are told', () => {
    const { http } = startCore({ brandId: 10 }, [page]);
    const facts = (points: number) => ({ data: { id: 7, membership: { id: 70, usablePoints: points } } });
    const asked = () => http.match(({ url }) => url.includes('member.json'));
    signIn({});
    const told = [vi.fn(), vi.fn()];
    for (const each of told) TestBed.runInInjectionContext(() => new MemberRefresh()).getMember(false, each);
    for (const request of asked()) request.flush(facts(480));
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
    document.dispatchEvent(new Event('visibilitychange'));
    const requests = asked();
    expect(requests).toHaveLength(1);
    requests[0].flush(facts(380));
    expect(TestBed.inject(MemberContext).membership?.usablePoints).toBe(380);
    expect(told.map(({ mock }) => mock.calls.length)).toEqual([2, 2]);
  });

  it('leaves the next member alone when answers for the last one come late', async () => {
    const { http } = startCore({ brandId: 10 }, [page]);
    signIn({});
    const failed = vi.fn();
    const refresh = TestBed.runInInjectionContext(() => new MemberRefresh());
    refresh.getMember(false, undefined, failed);
    refresh.fetchRewards(false);
    const asked = (name: string) => vi.waitFor(() => http.expectOne(({ url }) => url.includes(name)));
    const [record, offers] = [await asked('member.json'), await asked('offer.json')];
    signIn({ id: 8, sessionId: 's8' });
    offers.flush({ data: [{ id: 1 }] });
    record.flush({}, { status: 401, statusText: 'Unauthorized' });
    await vi.waitFor(() => expect(failed).toHaveBeenCalled());
    const members = TestBed.inject(MemberContext);
    expect([members.member?.id, members.getAvailableRewards()]).toEqual([8, []]);
  });
});
