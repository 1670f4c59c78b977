import { TestBed } from '@angular/core/testing';
import { OrderContext } from '../../core/context/order-context';
import { PlatformService } from '../../core/platform/platform.service';
import type { ContextRecord } from '../../model/page-global';
import { AdFilterOptions, AdRecord } from './ad-rules';
import { AdService } from './ad.service';

const ad = (fields: Partial<AdRecord> = {}): AdRecord => ({ id: 1, trigger: ['home'], ...fields });

describe('AdService', () => {
  let service: AdService;
  let context: ContextRecord;

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 0, 5, 9, 5) });
    window.kolvex = { context: (context = { brandId: 7 }) };
    TestBed.configureTestingModule({
      providers: [
        { provide: OrderContext, useValue: { mode: 'takeaway' } },
        { provide: PlatformService, useValue: { platform: 'mobile', getContainer: () => 'mini' } },
      ],
    });
    service = TestBed.inject(AdService);
  });

  afterEach(() => {
    vi.useRealTimers();
    delete window.kolvex;
  });

  const openings = (startTime: string, endTime: string) => ({
    weekdays: Array(7).fill({ startTime, endTime }),
  });

  it.each<[boolean, string, Partial<AdRecord>, AdFilterOptions?]>([
    [true, 'inside its hours', { openings: openings('09:00', '09:30') }],
    [false, 'outside its hours', { openings: openings('09:10', '09:30') }],
    [false, 'with hours over midnight', { openings: openings('22:00', '10:00') }],
    [true, 'with hours that do not count', { openings: { always: true } }],
    [false, 'of another placement', { trigger: ['menu'] }],
    [false, 'without a placement', { trigger: undefined }],
    [true, 'for the current mode', { modes: ['takeaway'] }],
    [false, 'for another mode than the asked one', { modes: ['takeaway'] }, { orderMode: 'delivery' }],
    [false, 'for members when nobody says who asks', { users: ['member'] }],
    [true, 'for members', { users: ['member'] }, { isSignIn: true }],
    [false, 'for members when a guest asks', { users: ['member'] }, { isSignIn: false }],
    [false, 'for other screens', { devices: ['desktop'] }],
    [true, 'for the container', { containers: ['mini'] }],
    [false, 'for another container', { containers: ['wechat'] }],
    [false, 'without a banner when one is needed', { images: { default: {} } }, { checkBanner: true }],
    [false, 'for stores on a brand page', {}, { checkBrandOnly: true, isBrandOnly: true }],
  ])('answers %s for an ad %s', (shown, _, fields, options) => {
    expect(service.filterAds([ad(fields)], 'home', options)).toHaveLength(shown ? 1 : 0);
  });

  it('compares store ids as texts, and only inside a store', () => {
    const ads = [ad({ storeIds: [123] })];
    expect(service.filterAds(ads, 'home')).toHaveLength(1);
    Object.assign(context, { storeId: '123' });
    expect(service.filterAds(ads, 'home')).toHaveLength(1);
    Object.assign(context, { storeId: '12' });
    expect(service.filterAds(ads, 'home')).toHaveLength(0);
  });

  it('sorts by priority, then featured, then the later start', () => {
    const ads = [
      ad({ id: 'old', priority: 5, start: '2025-01-01' }),
      ad({ id: 'featured', featured: true, priority: 1 }),
      ad({ id: 'new', priority: 5, start: '2026-01-01' }),
      ad({ id: 'plain' }),
    ];
    expect(service.filterAds(ads, 'home').map(({ id }) => id)).toEqual(['new', 'old', 'featured', 'plain']);
    expect(ads[0].id).toBe('old');
  });

  it('keeps the seen marks of each brand apart', () => {
    const ads = [
      ad({ id: 1, frequency: 'once' }),
      ad({ id: 2, frequency: 'session' }),
      ad({ id: 3, frequency: 'daily' }),
    ];
    const shown = () => service.filterAds(ads, 'home', { checkFreq: true }).map(({ id }) => id);
    localStorage.setItem('8-freq-once-ad', '{"1":true}');
    service.markAdsAsSeen(ads);
    expect(shown()).toEqual([3]);
    expect(service.filterAds(ads, 'home')).toHaveLength(3);

    context.brandId = 8;
    expect(shown()).toEqual([2, 3]);
    service.markAdsAsSeen([]);
    expect(localStorage.getItem('8-freq-once-ad')).toBe('{"1":true}');
    expect(localStorage.getItem('7-freq-once-ad')).toBe('{"1":true}');
    expect(sessionStorage.getItem('7-freq-session-ad')).toBe('{"2":true}');
  });
});
