import type { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { startServices } from '../../../testing/enter-store';
import { MemberContext } from '../../core/context/member-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { MemberContextManager } from '../../core/member/member-context-manager';
import { addressKey, cleanAddress } from '../../core/storage/address-keys';
import type { Member } from '../../model/member/member';
import { Court } from '../../model/store/court';
import { ItemOffer } from '../cart/item-offer';
import { OrderManager } from '../order/order-manager';
import { MenuRenewal } from './menu-renewal';
import { OrderContextManager } from './order-context-manager';

const storeData = {
  id: 101,
  openings: { always: true },
  menu: {
    categories: [
      { id: 1, name: 'Food', groupIds: [10], published: true },
      { id: 2, name: 'Staff', groupIds: [10], published: true, users: ['staff'] },
    ],
    groups: [
      {
        id: 10,
        items: [
          { id: 100, name: 'Curry', price: 12, price2: 10, memberTier: ['gold'] },
          { id: 101, name: 'Tea', price: 3 },
        ],
      },
    ],
    priceRules: [{ level: 1 }, { level: 2, tier: 'gold', priority: 1 }],
  },
};
const member = { id: 7, method: 'phone', tier: 'gold' };
const membership = { tier: 'gold' };

describe('OrderContextManager', () => {
  let http: HttpTestingController;
  let manager: OrderContextManager;
  let orderContext: OrderContext;

  beforeEach(() => {
    http = startServices();
    manager = TestBed.inject(OrderContextManager);
    orderContext = TestBed.inject(OrderContext);
  });

  const answerMenu = (settings = {}) => {
    const data = { ...storeData, menu: { ...storeData.menu, settings } };
    http.expectOne((request) => request.url.includes('/menu/store/')).flush({ data });
  };
  const takeSession = () => http.expectOne((request) => request.url.includes('session.json'));
  const enter = (session: object, mode = 'takeaway') => {
    const done = vi.fn();
    orderContext.mode = mode;
    manager.getMenuWithSession(101, mode).subscribe(done);
    answerMenu();
    const request = takeSession();
    request.flush({ data: session });
    expect(done).toHaveBeenCalledTimes(1);
    return new URLSearchParams(request.request.body as string);
  };
  const offered = () => {
    manager.recalculateAavailableCategories();
    return orderContext.availableCategories!.map(({ name, groups }) => [
      name,
      ...groups[0].parentItems!.map((item) => item.price),
    ]);
  };

  it('offers a member what is theirs, and the next guest only what is for everybody', () => {
    enter({ member, membership, sessionId: 's1', passes: [{ item: { marker: 'staff' } }, { item: {} }] });
    expect(offered()).toEqual([
      ['Food', 10, 3],
      ['Staff', 10, 3],
    ]);

    TestBed.inject(MemberContext).logout();
    manager.postMenuProcesses(false);
    expect(orderContext.session).toBeNull();
    expect(offered()).toEqual([['Food', 3]]);
    expect(orderContext.menu!.imap![100].price).toBe(12);
  });

  it('brings a menu that is sorted by taste only once it can be', async () => {
    const done = vi.fn();
    orderContext.mode = 'takeaway';
    manager.getMenuWithSession(101, 'takeaway').subscribe(done);
    answerMenu({ sorting: 'ai' });
    const behavior = { food: { kind: [{ name: 'drink', intensity: 100 }] } };
    takeSession().flush({ data: { member, membership, sessionId: 's1', behavior } });
    expect(done).not.toHaveBeenCalled();
    await vi.waitFor(() => expect(done).toHaveBeenCalledTimes(1));
    orderContext.menu!.imap![101].segments = ['drink'];
    expect(offered()).toEqual([['Food', 3, 10]]);
  });

  it('asks once as long as the session lasts', () => {
    enter({ expire: Date.now() + 1000 });
    manager.getMenuWithSession(101, 'takeaway').subscribe();
    http.verify();
    manager.getMenuWithSession(101, 'dinein').subscribe();
    answerMenu();
    takeSession();
  });

  it('asks again for the session of somebody who signed in while that of the guest was on its way', () => {
    const done = vi.fn();
    manager.getOrderSession(101, 'takeaway').subscribe(done);
    TestBed.inject(MemberContextManager).setMemberData({ ...member, sessionId: 's1' } as Member);
    takeSession().flush({ data: { member: { id: 1, guest: true }, sessionId: 'guest' } });
    expect([TestBed.inject(MemberContext).member?.id, done.mock.calls.length]).toEqual([7, 0]);

    const again = takeSession();
    expect(again.request.headers.get('sid')).toBe('s1');
    again.flush({ data: { member, sessionId: 's1', passes: [] } });
    expect(done).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ sessionId: 's1' }));
  });

  it.each([
    ['a member, who is told', { ...member, sessionId: 's1' }, 1],
    ['a guest', { id: 1, guest: true, sessionId: 's1' }, 0],
  ])('opens the menu although the session has ended, for %s', (_, sender, told) => {
    const alert = vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
    TestBed.inject(MemberContextManager).setMemberData(sender as Member);
    const done = vi.fn();
    manager.getMenuWithSession(101, 'takeaway').subscribe(done);
    takeSession().flush({}, { status: 401, statusText: 'Ended' });
    http
      .match(({ url }) => url.includes('/menu/store/'))
      .find(({ cancelled }) => !cancelled)!
      .flush({ data: storeData });
    const again = takeSession();
    expect(again.request.headers.has('sid')).toBe(false);
    again.flush({ data: { member: { id: 2, guest: true }, sessionId: 's2' } });
    expect([done.mock.calls.length, alert.mock.calls.length]).toEqual([1, told]);
    expect(TestBed.inject(MemberContext).member?.id).toBe(2);
  });

  it('treats a mode named like a part of every object as any unknown mode', () => {
    expect(enter({}, 'constructor').get('fields')).toBe('membership,behavior,memberFlow');
  });

  it.each<[string, (request: TestRequest) => void, string | null, number | undefined]>([
    ['an answer', (request) => request.flush({ data: { ...member, sessionId: 's7' } }), null, 7],
    ['a refusal', (request) => request.flush(null, { status: 401, statusText: 'Ended' }), null, undefined],
    [
      'a server that is down',
      (request) => request.flush(null, { status: 503, statusText: 'Down' }),
      'key',
      undefined,
    ],
    ['a lost line', (request) => request.error(new ProgressEvent('error')), 'key', undefined],
  ])('signs in with the key of a link: %s', (_, answer, key, signedIn) => {
    cleanAddress('/menu?sessionToken=key');
    const done = vi.fn();
    manager.getMenuWithSession(101, 'takeaway').subscribe(done);
    const login = http.expectOne(({ url }) => url.endsWith('/store/member/me.json'));
    expect(login.request.headers.get('sid')).toBe('key');
    answer(login);
    expect([addressKey('sessionToken'), TestBed.inject(MemberContext).member?.id]).toEqual([key, signedIn]);
    takeSession().flush({ data: {} });
    answerMenu();
    expect(done).toHaveBeenCalledOnce();
  });

  it('knows a table by its key and everybody else by the device', () => {
    history.replaceState(null, '', '/?key=k1&spot=A1');
    const table = enter({}, 'byod');
    expect([table.get('session'), table.get('spot'), table.has('deviceId')]).toEqual(['k1', 'A1', false]);
    const counter = enter({});
    expect([counter.has('session'), counter.get('guestLogin'), counter.has('deviceId')]).toEqual([
      false,
      'true',
      true,
    ]);
    expect(counter.get('fields')).toBe('membership,behavior,memberFlow,addresses');
  });

  it('passes ids on as one part of the address', () => {
    manager.getMenuRaw('../me?a=1', 'take&away').subscribe();
    http.expectOne((request) =>
      request.url.includes('/api/v1/menu/store/..%2Fme%3Fa%3D1.json?menu=take%26away&'),
    );
  });

  it.each([
    ['menu', null, {}],
    ['menu', '<html>', {}],
    ['session', storeData, null],
    ['session', storeData, 'busy'],
  ])('hands a damaged %s on as an error and keeps the stored cart', (_answer, menu, session) => {
    const save = vi.spyOn(orderContext, 'save');
    const error = vi.fn();
    manager.getMenuWithSession(101, 'takeaway').subscribe({ error });
    http.expectOne((request) => request.url.includes('/menu/store/')).flush({ data: menu });
    const request = takeSession();
    if (!request.cancelled) {
      request.flush({ data: session });
    }
    expect(error).toHaveBeenCalledTimes(1);
    orderContext.next('order', null);
    expect(save).not.toHaveBeenCalled();
  });

  it('takes the member price back from the cart after signing out', () => {
    enter({ member, membership, sessionId: 's1' });
    const orderManager = TestBed.inject(OrderManager);
    orderManager.createOrder(orderContext.store!, 'takeaway');
    orderManager.addSingleItemById(100);
    expect([manager.refreshPriceRule(), orderManager.order!.total]).toEqual([false, 10]);
    TestBed.inject(MemberContext).logout();
    expect([manager.refreshPriceRule(), orderManager.order!.total]).toEqual([true, 12]);
  });

  it('renews the cart from its own menu, and not from that of an order of another mode', () => {
    enter({});
    const orderManager = TestBed.inject(OrderManager);
    orderManager.createOrder(orderContext.store!, 'takeaway');
    orderManager.addSingleItemById(101);
    const totalAt = (price: number) => {
      const menu = { ...storeData.menu, groups: [{ id: 10, items: [{ id: 101, price }] }] };
      TestBed.inject(MenuRenewal).run().subscribe();
      const requests = http.match(({ url }) => url.includes('/menu/store/'));
      for (const request of requests) request.flush({ data: { ...storeData, menu } });
      return orderManager.order!.total;
    };
    expect(totalAt(4)).toBe(4);
    manager.getMenu(101, 'delivery').subscribe();
    answerMenu();
    expect(totalAt(5)).toBe(4);
  });

  it('brings the menu up to date also when the sign-in has ended meanwhile', () => {
    enter({ member, membership, sessionId: 's1' });
    TestBed.inject(OrderManager).createOrder(orderContext.store!, 'takeaway');
    TestBed.inject(MenuRenewal).run().subscribe();
    const menuRequest = () => http.expectOne(({ url }) => url.includes('/menu/store/'));
    menuRequest().flush({ message: 'SESSION_ENDED' }, { status: 401, statusText: 'Ended' });
    menuRequest().flush({ data: { ...storeData, suspended: ['takeaway'] } });
    expect(orderContext.store?.suspended).toEqual(['takeaway']);
    expect(TestBed.inject(MemberContext).isMember()).toBe(false);
  });

  it('leaves out a menu without dishes, unless the next one has none either', () => {
    enter({});
    const orderManager = TestBed.inject(OrderManager);
    orderManager.createOrder(orderContext.store!, 'takeaway');
    const groupsAfter = (answer: object) => {
      TestBed.inject(MenuRenewal).run().subscribe();
      const requests = http.match(({ url }) => url.includes('/menu/store/'));
      for (const request of requests) request.flush({ data: { ...storeData, ...answer } });
      return orderContext.menu?.groups.length;
    };
    const { length } = orderContext.menu!.groups;
    const empty = { ...storeData.menu, groups: [] };
    expect([{ menu: empty }, {}, { menu: empty }, { menu: empty }].map(groupsAfter)).toEqual([
      length,
      length,
      length,
      0,
    ]);
    expect(groupsAfter({ menu: undefined })).toBe(0);
  });

  it('takes it back from what was chosen at another stall of the food court, too', () => {
    enter({ member, membership, sessionId: 's1' });
    let other = orderContext.store!;
    manager.getMenuWithoutChangeAnyContext(102, 'takeaway').subscribe((store) => (other = store));
    http
      .expectOne((request) => request.url.includes('/menu/store/'))
      .flush({ data: { ...storeData, id: 102 } });
    manager.applyPriceRule(other);
    const orderManager = TestBed.inject(OrderManager);
    const court = Object.assign(new Court(), { id: 5 });
    for (const store of [other, orderContext.store!]) {
      orderManager.createSwitchCourtOrder(court, store, 'takeaway');
      orderManager.addSingleItemById(100);
    }
    const totals = () => orderManager.order!.subs!.map(({ total }) => total);
    expect(totals()).toEqual([10, 10]);
    TestBed.inject(MemberContext).logout();
    manager.refreshPriceRule();
    expect(totals()).toEqual([12, 12]);
  });

  it('asks anew what is sold out when another menu has come', () => {
    const cards = TestBed.inject(ItemOffer);
    const isTeaSoldout = (id: number, inventory: number) => {
      const tea = { id, backendId: 'TEA', name: 'Tea', inventory };
      const menu = { ...storeData.menu, groups: [{ id: 10, items: [tea] }] };
      manager.getMenu(id, 'takeaway').subscribe();
      http
        .expectOne((request) => request.url.includes('/menu/store/'))
        .flush({ data: { ...storeData, id, menu } });
      return cards.isSoldout(orderContext.menu!.imap![id]);
    };
    expect([isTeaSoldout(101, 0), isTeaSoldout(102, 5), isTeaSoldout(103, 0)]).toEqual([true, false, true]);
  });

  it('prices the cart anew and keeps its lines, also for a dialog that changes one meanwhile', () => {
    enter({ member: { ...member, tier: 'gold' }, membership, sessionId: 's1' });
    const orderManager = TestBed.inject(OrderManager);
    orderManager.createOrder(orderContext.store!, 'takeaway');
    const line = orderManager.addSingleItemById(101)!;
    orderManager.addSingleItemById(101);
    const earned = { categoryType: 'unlockItem', unlockDiscountConditionType: 'reward' } as const;
    Object.assign(line, earned);
    orderContext.menu!.imap![101].basePrice = 5;
    expect(manager.refreshPriceRule()).toBe(false);
    expect(manager.refreshPriceRule(true)).toBe(true);
    const lines = () => orderManager.getOrder()!.orderitems.map(({ quantity, total }) => [quantity, total]);
    expect(lines()).toEqual([[2, 5]]);
    expect(line).toMatchObject(earned);
    orderManager.replaceOrderItem(line, line, 3);
    expect(lines()).toEqual([[3, 5]]);
  });
});
