import { TestBed, fakeAsync, tick } from '@angular/core/testing';
import { settle, startCore } from '../../../testing/core';
import { Data } from '../../model/data';
import { Member } from '../../model/member/member';
import { ConfigService } from '../config/config.service';
import { SubscribeService } from '../events/subscribe.service';
import { documentAddress, projectOf } from './document-address';
import { FirestoreService } from './firestore.service';

const database = 'https://db.example/v1/projects/demo/databases/main/documents';

describe('status URLs', () => {
  it.each([
    [`${database}/Order/7?apiKey=k`, 'Order', '7'],
    ['https://api.example/api/v1/order/status/7.json', 'Order', '7'],
  ])('%s', (url, collection, id) => {
    expect(documentAddress(url)).toEqual({ collection, id });
  });

  it('name their project and key', () => {
    expect(projectOf(`${database}/Order/7?apiKey=k`)).toEqual({ projectId: 'demo', apiKey: 'k' });
    expect(projectOf('https://api.example/order/7.json')).toBeNull();
  });
});

describe('FirestoreService', () => {
  it('polls an order where there is no database, until its end', fakeAsync(() => {
    const { http } = startCore({ groupId: 1, court: { id: 5 } });
    const order = { id: 7, status: '', statusUrl: '/api/v1/menu/order/7.json' };
    const seen: unknown[] = [];
    const handle = TestBed.inject(FirestoreService).listenOrder(order);
    handle?.$onContentUpdate.subscribe(({ status }) => seen.push(status));
    const answer = (status: string, code = 200, next = () => tick(10_000)) => {
      next();
      const request = http.expectOne('/api/v1/menu/order/7.json?locale=multi&court=true');
      request.flush({ data: { status } }, { status: code, statusText: 'x' });
    };
    answer('refunded');
    answer('lost', 500);
    answer('paid', 200, () => window.dispatchEvent(new Event('online')));
    answer('failed');
    tick(30_000);
    http.expectNone(() => true);
    expect(seen).toEqual(['refunded', 'paid', 'failed']);
  }));

  it('takes away what an answer no longer has, and waits for none that is lost', fakeAsync(() => {
    const { http } = startCore({ groupId: 1 });
    const order = { id: 7, firstName: 'Ann', driver: { name: 'Ravi' }, discount: 2 };
    const handle = TestBed.inject(FirestoreService).listenOrder(order);
    handle?.ask?.();
    const lost = http.expectOne(() => true);
    tick(30_000);
    expect(lost.cancelled).toBe(true);
    http.expectOne(() => true).flush({ data: { status: 'paid' } });
    expect(order).toEqual({ id: 7, firstName: 'Ann', status: 'paid' });
    handle?.unsub();
  }));

  it('still hears of an order when the login has ended, and drops an answer from before the guest has come', fakeAsync(() => {
    const { http } = startCore({ groupId: 1 });
    TestBed.inject(ConfigService).setSessionId('ended');
    const order = { id: 7, status: 'paid', pickupStatus: 'pending' };
    const handle = TestBed.inject(FirestoreService).listenOrder(order);
    const answer = (data: object) => {
      http.expectOne(({ headers }) => headers.has('sid')).flush('', { status: 401, statusText: 'x' });
      http.expectOne(({ headers }) => !headers.has('sid')).flush({ data });
    };
    tick(10_000);
    answer({ status: 'ready' });
    expect(order.status).toBe('ready');
    tick(10_000);
    order.pickupStatus = 'checkedin';
    answer({ pickupStatus: 'pending' });
    expect(order.pickupStatus).toBe('checkedin');
    handle?.unsub();
  }));

  it.each([
    [{ firestoreConfig: { projectId: 'own' } }, undefined],
    [{}, 'demo'],
  ])('with the context %j follows an order through the connection %s', async (context, name) => {
    startCore({ groupId: 1, ...context });
    const service = TestBed.inject(FirestoreService);
    const listenToDocument = vi.fn(() => () => undefined);
    vi.spyOn(service, 'loadClient').mockResolvedValue({ listenToDocument } as never);
    service.listenOrder({ id: 7, statusUrl: `${database}/Order/7` });
    await settle();
    expect(listenToDocument).toHaveBeenCalledWith(
      expect.objectContaining({ options: { projectId: name ?? 'own' } }),
      expect.anything(),
      expect.anything(),
    );
  });

  it('polls for a store in China, also with a database', fakeAsync(() => {
    const { http } = startCore({ groupId: 1, firestoreConfig: {}, store: { country: 'CN' } });
    const handle = TestBed.inject(FirestoreService).listenOrder({ id: 7, statusUrl: `${database}/Order/7` });
    tick(10_000);
    http.expectOne('/api/v1/menu/order/7.json?locale=multi');
    handle?.unsub();
  }));

  it('applies only newer versions of a document, until it is told to stop', async () => {
    startCore({ groupId: 1 });
    let send = (_data: object) => {};
    const stop = vi.fn();
    const listenToDocument = vi.fn((_connection, _address, onData) => {
      send = onData;
      return stop;
    });
    const service = TestBed.inject(FirestoreService);
    vi.spyOn(service, 'loadClient').mockResolvedValue({ listenToDocument } as never);
    const order = { id: 7, statusUrl: `${database}/Order/7`, update: undefined, status: '' };
    const seen: string[] = [];
    const handle = service.listenOrder(order);
    handle?.$onContentUpdate.subscribe(({ status }) => seen.push(status));
    await settle();
    expect(listenToDocument.mock.calls[0].slice(0, 2)).toEqual([
      { name: 'demo', options: { projectId: 'demo' } },
      { collection: 'Order', id: '7' },
    ]);
    for (const [update, status] of [
      [5, 'new'],
      [5, 'same'],
      [4, 'old'],
      [6, 'ready'],
    ])
      send({ update, status });
    expect(seen).toEqual(['new', 'ready']);
    handle?.unsub();
    expect(stop).toHaveBeenCalledOnce();

    // The phone was away as the courier gave up. The store's fee stands in no document.
    send({ update: 7, driver: { name: 'Ravi' } });
    Object.assign(order, { shipping: 4 });
    service.listenOrder(order);
    await settle();
    send({ update: 8 });
    expect(order).toMatchObject({ update: 8, shipping: 4 });
    expect(order).not.toHaveProperty('driver');
  });

  it('drops an answer that still names a member who has left', fakeAsync(() => {
    const { http } = startCore({ groupId: 1 });
    const events = TestBed.inject(SubscribeService);
    events.next('member', Data.toData(Member, { id: 5, guest: false }));
    const order = { id: 7 };
    const handle = TestBed.inject(FirestoreService).listenOrder(order);
    tick(10_000);
    const asked = http.expectOne(() => true);
    events.next('member', null);
    asked.flush({ data: { firstName: 'Ann' } });
    expect(order).toEqual({ id: 7 });
    handle?.unsub();
  }));

  it('stops polling on demand, and follows no order without an id', fakeAsync(() => {
    const { http } = startCore({ groupId: 1 });
    const service = TestBed.inject(FirestoreService);
    expect(service.listenOrder(null)).toBeUndefined();
    service.listenOrder({ id: 7 })?.unsub();
    tick(30_000);
    http.expectNone(() => true);
  }));
});
