import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { SystemConfigService } from './system-config.service';
import { VersionChecker } from './version-checker';

describe('VersionChecker', () => {
  const version = (major: number | string, minor: number, revision: number) => ({
    ios: { version: 'new', major, minor, revision, link: 'store' },
  });

  it.each([
    ['2.3.4', version(2, 3, 5), 'offered'],
    ['2.3.4', version(2, 4, 0), 'required'],
    ['2.3.4', version('3', 0, 0), 'required'],
    ['2.3.4', version(2, 3, 4), 'none'],
    ['2.3.4', version(2, 2, 9), 'none'],
    ['2.3.4', version(1, 9, 9), 'none'],
    ['2.3', version(9, 0, 0), 'none'],
    ['2.3.4', { data: version(2, 3, 5) }, 'offered'],
    ['2.3.4', version(2, 3, 5).ios, 'offered'],
    ['2.3.4', { ios: { version: 'odd' } }, 'none'],
    ['2.3.4', undefined, 'none'],
  ])('%s against %j: the update is %s', (installed, record, expected) => {
    const checker = new VersionChecker(installed, record, 'ios');
    const { updateAvailable, requiredUpdate, updateLink } = checker;
    expect(requiredUpdate ? 'required' : updateAvailable ? 'offered' : 'none').toBe(expected);
    expect(updateLink).toBe(expected === 'none' ? undefined : 'store');
  });
});

describe('SystemConfigService', () => {
  it('remembers the record of a brand, but neither an empty nor a failed answer', () => {
    const { http } = startCore();
    const service = TestBed.inject(SystemConfigService);
    const seen: unknown[] = [];
    const ask = (id: number) => service.getSystemBrandConfig(id, (config) => seen.push(config));
    const request = () => http.expectOne(({ url }) => url.endsWith('/api/v1/store/config.json'));
    ask(1);
    request().flush(null, { status: 500, statusText: 'No' });
    ask(1);
    request().flush({});
    ask(1);
    request().flush({ data: { data: { disableNewApp: true } } });
    ask(1);
    ask(2);
    request().flush({ data: { two: 2 } });
    service.getSystemBrandConfig(undefined, () => seen.push('never'));
    http.expectNone(() => true);
    const known = { data: { disableNewApp: true } };
    expect(seen).toEqual([{}, {}, known, known, { two: 2 }]);
  });
});
