import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { ConfigService } from '../../../core/config/config.service';
import { TimeService } from '../../../core/config/time.service';
import { DirectoryContext } from '../../../core/context/directory-context';
import { MemberContext } from '../../../core/context/member-context';
import { SystemConfigService } from '../../../core/context/system-config.service';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { PlatformService } from '../../../core/platform/platform.service';
import type { Store } from '../../../model/store/store';
import { AddressService } from './address.service';
import { shellAddress } from './byod-targets';
import { StoreService } from './store.service';

describe('StoreService', () => {
  const navigate = vi.fn();
  let service: StoreService;
  let deepLinkService: DeepLinkService;

  beforeEach(() => {
    navigate.mockReset();
    const stores = [{ id: 12, modes: ['takeaway', 'delivery', 'byod'] }];
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        { provide: ConfigService, useValue: { getSessionId: () => 'sid' } },
        { provide: CrmRoutingService, useValue: { navigate } },
        { provide: DirectoryContext, useValue: { applyTempState: vi.fn() } },
        { provide: MemberContext, useValue: { brand: { stores }, member: { id: 1 } } },
        { provide: PlatformService, useValue: {} },
        { provide: SystemConfigService, useValue: {} },
      ],
    });
    service = TestBed.inject(StoreService);
    deepLinkService = TestBed.inject(DeepLinkService);
  });

  it("goes by the backend's clock, whatever the phone says", () => {
    vi.useFakeTimers({ now: Date.UTC(2026, 0, 5, 19), toFake: ['Date'] });
    const weekdays = Array(7).fill({ startTime: '11:00', endTime: '22:00' });
    const store = { id: 1, timezone: 'GMT+8', openings: { weekdays } } as Store;
    const isOpen = () => service.isOpen(store);
    const before = isOpen();
    TestBed.inject(TimeService).setServerVerifiedTime(Date.UTC(2026, 0, 5, 13));
    expect([before, isOpen()]).toEqual([false, true]);
    vi.useRealTimers();
  });

  it('makes a store of the brand current, whether or not it offers the mode', () => {
    expect(service.isValidStore('12', 'dinein')).toBe(false);
    expect(service.currentStore?.id).toBe(12);
    expect(service.isValidStore('12', 'takeaway')).toBe(true);
    expect(service.isValidStore(13)).toBe(false);
    expect(service.currentStore).toBeUndefined();
  });

  it.each([
    [['takeaway'], 'order/store/12/mode/takeaway', { spot: null, key: null }],
    [['byod', 'A3', 'k'], 'order/store/12/mode/byod', { spot: 'A3', key: 'k' }],
    [[], 'order/store/12/mode/pickup', { spot: null, key: null }],
  ])('hands over %j without the session', (args, path, queryParams) => {
    service.isValidStore(12);
    service.openByod(...args);
    expect(navigate).toHaveBeenCalledExactlyOnceWith(path, expect.objectContaining({ queryParams }));
    expect(JSON.stringify(navigate.mock.calls)).not.toContain('sid');
  });

  it('delivers only to a known address, at the time that was chosen', () => {
    service.isValidStore(12);
    const directory = TestBed.inject(DirectoryContext);
    const noon = { asap: false, scheduleDate: '2030-01-01', scheduleTime: { startTime: '12:00' } };
    directory.state = { mode: 'takeaway', storeId: 3, ...noon };
    service.openByod('delivery');
    expect(navigate).not.toHaveBeenCalled();
    TestBed.inject(AddressService).setSelectAdress({ id: 4 } as never);
    service.openByod('delivery');
    expect(navigate.mock.calls[0][1].state.member).toEqual({ id: 1, address: { id: 4 } });
    const chosen = { mode: 'delivery', storeId: 12, deliveryAddress: { id: 4 } };
    expect(directory.tempState).toMatchObject({ ...chosen, ...noon });
  });

  it('takes a promotion along once', () => {
    service.isValidStore(12);
    service.setByodPromoItem('Offer', 5);
    service.openByod('takeaway');
    service.openByod('takeaway');
    expect(deepLinkService.orderActions.map(({ params }) => params.offerId)).toEqual([5]);
  });
});

it('tells the shell the session of the member, and no empty values', () => {
  const target = { storeId: 12, mode: 'byod', spot: 'A 3', key: '' };
  expect(shellAddress('https://api.example', target, 'en', 'sid')).toBe(
    'https://api.example/scan?store=12&page=byod&locale=en&spot=A%203&session=sid',
  );
});
