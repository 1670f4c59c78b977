import { TestBed, fakeAsync, tick } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { startCore } from '../../../testing/core';
import { pageGlobal } from '../../model/page-global';
import { ConfigService } from '../config/config.service';
import { TimeService } from '../config/time.service';
import { DataService } from './data.service';

const date = { Date: 'Thu, 01 Jan 2026 00:00:00 GMT' };

function start() {
  pageGlobal().profile = { api: 'https://api.example', production: true };
  const { http } = startCore({ language: 'en' });
  const configs = TestBed.inject(ConfigService);
  configs.setSessionId('sid-1');
  return { http, configs, data: TestBed.inject(DataService) };
}

describe('requests to the backend', () => {
  it('correct a clock that is an hour off by the first answer, unless a cache may have given it', () => {
    const { http, data } = start();
    const time = TestBed.inject(TimeService);
    vi.spyOn(time, 'getRawTime').mockReturnValue(Date.parse(date.Date) + 3_600_000);
    const later = { Date: 'Thu, 01 Jan 2026 02:00:00 GMT' };
    const offsets = [{ ...date, 'Cache-Control': 'public, max-age=600' }, date, later].map((headers) => {
      data.get('/stores').subscribe();
      http.expectOne(({ url }) => url.endsWith('/stores')).flush({ data: [] }, { headers });
      return time.offset;
    });
    expect(offsets).toEqual([0, -3_600_000, -3_600_000]);
  });

  it('drops null parameters and adds the language once', () => {
    const { http, data } = start();
    const params = { a: null, b: 1 };
    data.get('/x.json', params).subscribe();
    data.get('/y.json?locale=multi').subscribe();
    expect(params).toEqual({ b: 1 });
    http.expectOne('https://api.example/x.json?b=1&locale=en');
    http.expectOne('https://api.example/y.json?locale=multi');
  });

  it('encodes forms and leaves cache fields out of JSON', () => {
    const { http, data } = start();
    data.postWithParams('/form.json', { phone: '+65 1', locale: 'en' }).subscribe();
    data.postWithBody('/json.json', { a: 1, _cache: 2, lines: [{ _x: 1, b: 2 }] }).subscribe();
    const form = http.expectOne('https://api.example/form.json').request;
    expect(form.body).toBe('phone=%2b65%201&locale=en');
    expect(form.headers.get('Content-Type')).toBe('application/x-www-form-urlencoded');
    const json = http.expectOne('https://api.example/json.json?locale=en').request;
    expect(json.body).toBe('{"a":1,"lines":[{"b":2}]}');
  });

  it('answers each request with the session that it was sent with', () => {
    const { http, configs, data } = start();
    const answers: unknown[] = [];
    data.getRaw('/me.json', {}, true).subscribe((answer) => answers.push(answer));
    configs.setSessionId('sid-2');
    data.getRaw('/me.json', {}, true).subscribe((answer) => answers.push(answer));
    data.getRaw('/me.json').subscribe((answer) => answers.push(answer));
    const requests = http.match(() => true);
    expect(requests.map(({ request }) => request.headers.get('sid'))).toEqual(['sid-1', 'sid-2', null]);
    for (const request of requests) request.flush({ data: {} }, { headers: date });
    const time = Date.parse(date.Date);
    expect(answers).toEqual([
      { data: { sessionId: 'sid-1' }, time },
      { data: { sessionId: 'sid-2' }, time },
      { data: {}, time },
    ]);
  });

  it('leaves lists and answers without a date as they are', () => {
    const { http, data } = start();
    const answers: unknown[] = [];
    data.getRaw('/list.json', {}, true).subscribe((answer) => answers.push(answer));
    data.getRaw('/plain.json', {}, true).subscribe((answer) => answers.push(answer));
    http.expectOne(({ url }) => url.endsWith('/list.json')).flush({ data: [] }, { headers: date });
    http.expectOne(({ url }) => url.endsWith('/plain.json')).flush({ data: {} });
    expect(answers).toEqual([{ data: [], time: Date.parse(date.Date) }, { data: {} }]);
  });

  it('leaves the nulls out of all lists of an answer, and says where they stood', () => {
    const { http, data } = start();
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    let answer: unknown;
    data.get('/menu.json').subscribe((payload) => (answer = payload));
    const groups = [null, { id: 1, items: [{ id: 2, price: null }, null] }];
    const stampSlots = [null, { stampRewards: [null, { id: 3 }] }];
    http
      .expectOne(({ url }) => url.endsWith('/menu.json'))
      .flush({
        data: { groups, coupons: [null], stampSlots, openings: { weekdays: [null, { type: 'open' }] } },
      });
    expect(answer).toEqual({
      groups: [{ id: 1, items: [{ id: 2, price: null }] }],
      coupons: [],
      // The second stamp brings a reward, not the first.
      stampSlots: [null, { stampRewards: [{ id: 3 }] }],
      // Closed on Sunday, not on Monday.
      openings: { weekdays: [null, { type: 'open' }] },
    });
    expect(warn.mock.calls.map(([line]) => String(line).replace(/^.*menu.json.*?: /, ''))).toEqual(
      ['groups', 'groups.items', 'coupons', 'stampSlots.stampRewards'].map((list) =>
        expect.stringContaining(`"data.${list}" has null`),
      ),
    );
  });

  it('answers from memory on demand, and refreshes that with every later request', () => {
    const { http, data } = start();
    const seen: unknown[] = [];
    const ask = (useCache: boolean) =>
      data.get('/menu.json', {}, useCache).subscribe((value) => seen.push(value));
    const answer = (value: unknown) => http.expectOne(() => true).flush({ data: value });
    ask(true);
    answer('old');
    ask(true);
    ask(false);
    answer('new');
    ask(true);
    expect(seen).toEqual(['old', 'old', 'new', 'new']);
    http.expectNone(() => true);
  });

  it('asks again for what it has had in memory for long', () => {
    vi.useFakeTimers({ toFake: ['Date'] });
    const { http, data } = start();
    const isAsked = () => {
      data.get('/stores.json', {}, true).subscribe();
      const requests = http.match(() => true);
      for (const request of requests) request.flush({ data: [] });
      return requests.length > 0;
    };
    expect([isAsked(), isAsked()]).toEqual([true, false]);
    vi.advanceTimersByTime(11 * 60_000);
    expect([isAsked(), isAsked()]).toEqual([true, false]);
    vi.useRealTimers();
  });

  const circle: Record<string, unknown> = {};
  circle['self'] = circle;

  it.each<[string, (data: DataService) => Observable<unknown>]>([
    ['half an emoji in a form', (data) => data.postWithParams('/bad.json', { name: '\ud83d' })],
    ['half an emoji in a query', (data) => data.get('/bad.json', { name: '\ud83d' })],
    ['a body that contains itself', (data) => data.postWithBody('/bad.json', circle)],
  ])('fails only the request with %s', (_, send) => {
    const { http, data } = start();
    const error = vi.fn();
    send(data).subscribe({ error });
    expect(error).toHaveBeenCalledOnce();
    data.get('/next.json').subscribe();
    const { request } = http.expectOne(() => true);
    expect([request.method, request.url, request.body]).toEqual([
      'GET',
      'https://api.example/next.json',
      null,
    ]);
  });

  it('gives up after 55 seconds, and passes a failure on once', fakeAsync(() => {
    const { http, data } = start();
    const errors: unknown[] = [];
    const error = (error: unknown) => errors.push(error);
    data.get('/slow.json').subscribe({ error });
    data.get('/broken.json').subscribe({ error });
    http
      .expectOne(({ url }) => url.endsWith('/broken.json'))
      .flush('<html>', { status: 500, statusText: 'No' });
    tick(55_000);
    expect(errors).toMatchObject([{ status: 500 }, { status: 0 }]);
  }));
});
