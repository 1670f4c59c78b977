import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { type ProfileRecord, pageGlobal } from '../../model/page-global';
import type { Store } from '../../model/store/store';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { PlatformService } from '../platform/platform.service';
import { ConfigService } from './config.service';
import { edition } from './edition';
import { SettingManager } from './setting-manager';
import type { Settings } from './settings';
import { TimeService } from './time.service';

describe('ConfigService', () => {
  afterEach(() => {
    Reflect.deleteProperty(window, 'appConfig');
    edition.production = false;
  });

  it("uses the page's profile, and the second host on the China network", () => {
    pageGlobal().profile = { api: 'https://api.example', api2: 'https://cn.example', production: true };
    startCore();
    const configs = TestBed.inject(ConfigService);
    expect(configs.getApi()).toBe('https://api.example');
    TestBed.inject(PlatformService).network = 'cn';
    configs.initFromContext();
    expect(configs.getApi()).toBe('https://cn.example');
    expect(pageGlobal().profile?.api).toBe('https://api.example');
  });

  it.each([
    [{}, true],
    [{ production: null }, true],
    [{ production: true }, true],
    [{ production: false }, false],
  ])('takes a shop of its own with the profile %j for live: %s', (profile, isLive) => {
    edition.production = true;
    pageGlobal().profile = { api: '', ...(profile as ProfileRecord) };
    startCore();
    expect(TestBed.inject(ConfigService).isPrd()).toBe(isLive);
  });

  it('lets the host map decide under a console referer', () => {
    Object.assign(pageGlobal(), {
      referer: 'https://console.example',
      profile: { api: 'https://page.example' },
    });
    window.appConfig = {
      domains: { 'elsewhere.example': 'sg' },
      default: { api: 'https://default.example' },
    };
    startCore();
    expect(TestBed.inject(ConfigService).getApi()).toBe('https://default.example');
  });

  it('trusts a stored session id only in the shell and on localhost', () => {
    LocalStorageHelper.setLocal('session', 'stored');
    startCore();
    const configs = TestBed.inject(ConfigService);
    const isLocalhost = vi.spyOn(configs, 'isLocalhost').mockReturnValue(false);
    expect(configs.getSessionId()).toBeNull();
    isLocalhost.mockReturnValue(true);
    expect(configs.getSessionId()).toBe('stored');
  });

  it('keeps the device id it made up', () => {
    startCore();
    const configs = TestBed.inject(ConfigService);
    const id = configs.getDeviceId();
    configs.setDeviceId('');
    expect(configs.getDeviceId()).toBe(id);
  });

  it('adds a script once, but fetches session scripts afresh', () => {
    startCore();
    const configs = TestBed.inject(ConfigService);
    const scripts = () => [
      ...document.head.querySelectorAll<HTMLScriptElement>('script[src*="gate.example"]'),
    ];
    const done = vi.fn();
    for (const url of ['https://gate.example/pay.js', 'https://gate.example/session.js']) {
      configs.loadScript(url, done);
      scripts().at(-1)?.dispatchEvent(new Event('load'));
      configs.loadScript(url, done);
    }
    expect(done).toHaveBeenCalledTimes(3);
    expect(scripts().map((script) => script.src)).toEqual([
      'https://gate.example/pay.js',
      'https://gate.example/session.js',
    ]);
    scripts().forEach((script) => script.remove());
  });
});

describe('SettingManager', () => {
  const storeWith = (config: object, settings: object = {}) =>
    ({ menu: { config, settings }, pos: { lockTable: true } }) as unknown as Store;
  /** Any path will do here. */
  const read = (path: string, otherwise?: unknown): unknown =>
    TestBed.inject(SettingManager).get(path as keyof Settings, otherwise as never);

  it('finds a value by its path; only null and missing give the default', () => {
    const data = { zero: 0, no: false, none: null, form: 'x' };
    startCore({ config: { data }, form: { searchFields: [{ input: 'phone' }] } });
    expect(read('basic.zero', 5)).toBe(0);
    expect(read('no', true)).toBe(false);
    expect(read('none', 'default')).toBe('default');
    expect(read('no.such[3].path', 'default')).toBe('default');
    expect(read('form.searchFields[0].input')).toBe('phone');
  });

  it('overlays the settings of the store that was entered last, and only those', () => {
    startCore({ config: { data: { days: 1 } } });
    const settings = TestBed.inject(SettingManager);
    settings.setStoreMenu(storeWith({ days: 2, onlyHere: true }, { limit: 3 }));
    expect([read('days'), read('menu.limit'), read('pos.lockTable')]).toEqual([2, 3, true]);
    settings.setStoreMenu(storeWith({ menu: { limit: 9 } }));
    expect([read('days'), read('onlyHere', false), read('menu.limit')]).toEqual([1, false, 9]);
    pageGlobal().context = { config: { data: { days: 7 } } };
    settings.contextChanged();
    expect([read('days'), read('menu.limit')]).toEqual([7, 9]);
  });
});

describe('TimeService', () => {
  it.each([
    [59_000, 0],
    [75_000, 90_000],
    [-44_000, 0],
    [-100_000, -90_000],
  ])('corrects a clock that is %i ms off by %i ms', (difference, offset) => {
    const time = new TimeService();
    vi.spyOn(time, 'getRawTime').mockReturnValue(1_000_000_000);
    time.setServerVerifiedTime(1_000_000_000 + difference);
    expect(time.offset).toBe(offset);
  });

  it("shows the store's clock on the device, and finds the way back", () => {
    const time = new TimeService();
    const moment = Date.UTC(2026, 5, 1, 4, 30);
    const shown = new Date(time.convertNowDateToStoreTimeZone('', moment));
    expect([shown.getHours(), shown.getMinutes()]).toEqual([12, 30]);
    const hour = 3_600_000;
    const away =
      time.changeStoreLocalTimeZone('GMT+3', moment) - time.changeStoreLocalTimeZone('GMT+8', moment);
    expect(away).toBe(5 * hour);
    const back = time.changeStoreLocalTimeZone('GMT+8', time.changeStoreLocalTimeZone('GMT+8', moment), true);
    expect(back).toBe(moment);
  });
});
