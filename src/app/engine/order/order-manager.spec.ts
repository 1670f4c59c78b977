import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { makeStore, menuOf } from '../../../testing/make-store';
import { Places } from '../../core/context/places';
import { DialogService } from '../../core/dialog/dialog.service';
import { OrderContext } from '../../core/context/order-context';
import { Owners } from '../../core/events/owners';
import { keepCartAfter, writePosts } from '../../core/storage/posts';
import { Data, type Json } from '../../model/data';
import { Order } from '../../model/order/order';
import { LEFT_WITH_MEMBER } from '../../model/order/personal-lines';
import type { OrderBenefits } from '../../model/order/order-records';
import { unitsOf } from '../../model/order/units';
import { Court } from '../../model/store/court';
import type { Store } from '../../model/store/store';
import type { TaxRule } from '../../model/store/store-records';
import { OrderManager } from './order-manager';

const storeWith = (id: number, price: number, menu: Json = {}) =>
  makeStore(menuOf([{ id: id * 10, price }], menu), { id });

const addFrom = (manager: OrderManager, store: Store, type?: string) => {
  const { c, ig, i } = store.menu!.rimap![store.id * 10];
  const line = manager.createOrderItem(c, ig, i);
  line.categoryType = type;
  manager.addOrderItem(line);
  return line;
};

describe('OrderManager', () => {
  let manager: OrderManager;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    manager = TestBed.inject(OrderManager);
  });

  describe('in a food court', () => {
    let noodles: Store, juice: Store, court: Court;

    beforeEach(() => {
      [noodles, juice] = [storeWith(1, 8.25), storeWith(2, 4.1)];
      court = Object.assign(new Court(), { id: 5, stores: [noodles, juice] });
      manager.createSwitchCourtOrder(court, noodles, 'dinein');
      addFrom(manager, noodles);
      manager.createSwitchCourtOrder(court, juice, 'dinein');
      addFrom(manager, juice);
    });

    it('sums up the orders of the stores and adds to the active one', () => {
      expect(manager.order).toMatchObject({
        courtId: 5,
        orderitems: [],
        total: 12.35,
        grandTotal: 12.35,
        subs: [
          { storeId: 1, total: 8.25 },
          { storeId: 2, total: 4.1 },
        ],
      });
      manager.switchManager(1);
      const [line] = manager.getActiveManager()!.order!.orderitems;
      manager.addExistingOrderItem(line);
      expect(manager.order!.subs!.map(({ total }) => total)).toEqual([16.5, 4.1]);
      expect(manager.order!.total).toBe(20.6);
      expect(manager.getCount()).toBe(2);
    });

    it('undoes the edits of every store, also of one whose menu is not loaded', () => {
      noodles.menu = undefined;
      manager.saveOrderCheckpoint();
      for (const each of manager.getManagers()) {
        manager.switchManager(each.store.id);
        manager.addExistingOrderItem(each.order!.orderitems[0]);
      }
      manager.restoreLastOrderCheckpoint();
      expect(manager.order).toMatchObject({ total: 12.35, subs: [{ total: 8.25 }, { total: 4.1 }] });

      manager.saveOrderCheckpoint();
      manager.clearOrderItems();
      manager.clearOrderCheckpoint();
      manager.restoreLastOrderCheckpoint();
      expect([manager.isEmpty(), manager.order!.total]).toEqual([true, 0]);
    });

    it('adds up what each store has rounded', () => {
      // 8.25 and 10 % of it, 4.10 and 7 % of it; in Hong Kong to one place.
      Object.assign(noodles, { currency: 'HKD' });
      noodles.menu!.taxRules = [{ name: 'A', itemType: 'all', rate1: 0.1, alias1: 'A' } as TaxRule];
      juice.menu!.taxRules = [{ name: 'B', itemType: 'all', rate1: 0.07, alias1: 'B' } as TaxRule];
      for (const each of manager.getManagers()) each.calculate();
      manager.calculateCourtOrder();
      expect(manager.order!.subs!.map(({ tax, grandTotal }) => [tax, grandTotal])).toEqual([
        [0.8, 9.1],
        [0.29, 4.39],
      ]);
      expect(manager.order).toMatchObject({ total: 12.35, tax: 1.09, grandTotal: 13.49 });
      expect(manager.order!.taxes).toMatchObject([
        { name: 'A', storeId: 1 },
        { name: 'B', storeId: 2 },
      ]);
    });

    it('brings a stored order back, without the stores that have left', () => {
      const saved = JSON.parse(JSON.stringify(Order.toOrderData(manager.order!))) as { subs: Json[] };
      saved.subs.push({ storeId: 3, orderitems: [] });
      manager.clear();
      manager.createSwitchCourtOrder(court, juice, 'dinein');
      manager.reconstructOrder(saved);
      manager.reconstructOrder(saved); // again does not double the lines
      expect(manager.order!.total).toBe(12.35);
      expect(manager.getManagers().map(({ store }) => store.id)).toEqual([2, 1]);
    });

    it('keeps the dishes of its own cart, also where a stall has nothing of before, until its next menu', () => {
      const { order } = manager;
      const saved = { ...Order.toOrderData(order!), cartId: order!.cartId };
      manager.clear();
      juice.menu = storeWith(9, 1).menu;
      manager.createSwitchCourtOrder(court, juice, 'dinein');
      manager.order!.cartId = saved.cartId;
      manager.reconstructOrder(saved);
      manager.saveOrderCheckpoint();
      manager.restoreLastOrderCheckpoint();
      expect(manager.order!.total).toBe(12.35);

      manager.setStoreMenu(storeWith(2, 4.1));
      manager.renewLines();
      expect(manager.order!.total).toBe(12.35);
    });

    it('names the dishes of a stored order that the menu no longer has', () => {
      const toast = vi.spyOn(TestBed.inject(DialogService), 'showNews').mockReturnValue();
      const key = 'byod.dialogs.item-not-available-dialog.item-not-available-in-store';
      TestBed.inject(TranslateService).setTranslation('en', { [key]: 'Without {{item}}' });
      TestBed.inject(TranslateService).use('en');
      const saved = JSON.parse(JSON.stringify(Order.toOrderData(manager.order!))) as {
        subs: { orderitems: { groups: { items: Json[] }[] }[] }[];
      };
      const [gone] = saved.subs[0].orderitems[0].groups[0].items;
      Object.assign(gone, { id: 99, name: 'Laksa' });
      manager.reconstructOrder(saved);
      expect(manager.order!.total).toBe(4.1);
      expect(toast.mock.calls.map(([text]) => text)).toEqual(['Without Laksa']);
      const [[, onRead]] = toast.mock.calls;
      onRead();
      manager.reconstructOrder(Order.toOrderData(manager.order!));
      expect(toast).toHaveBeenCalledTimes(1);
    });

    describe('a member with 100 points', () => {
      const member = { membership: { usablePoints: 100 } };
      const redeem = (store: Store, points: number) => {
        manager.createSwitchCourtOrder(court, store, 'dinein');
        store.menu!.imap![store.id * 10].points = points;
        return addFrom(manager, store, 'points');
      };
      const spent = () => manager.order!.subs!.map(({ usedPoints }) => usedPoints);

      it('spends them once over all stores, and loses these lines on signing out', () => {
        manager.setMemberPoints(member);
        redeem(noodles, 60);
        expect(() => redeem(juice, 41)).toThrow(expect.objectContaining({ name: 'points-not-enough' }));
        redeem(juice, 40);
        expect(spent()).toEqual([60, 40]);
        manager.setMemberPoints(null);
        expect([manager.order!.total, spent()]).toEqual([12.35, [0, 0]]);
      });

      it('hears which dish costs more than they have, also when its store’s menu comes late', () => {
        manager.setMemberPoints(member);
        redeem(noodles, 60);
        const saved = Order.toOrderData(manager.order!);
        manager.clear();
        court.stores = [{ ...noodles, menu: undefined } as Store, juice];
        manager.createSwitchCourtOrder(court, juice, 'dinein', {}, member);
        manager.reconstructOrder(saved);
        expect(spent()).toEqual([0, 60]);

        const toast = vi.spyOn(TestBed.inject(DialogService), 'showNews').mockReturnValue();
        noodles.menu!.imap![10].points = 120;
        manager.setStoreMenu(noodles);
        expect(spent()).toEqual([0, 0]);
        expect(toast).toHaveBeenCalledExactlyOnceWith(
          expect.stringMatching(/^Item 0 – .*points/),
          expect.any(Function),
        );
      });

      it('keeps the lines of every store after a reload, and when edits are undone', () => {
        manager.clear();
        manager.createSwitchCourtOrder(court, noodles, 'dinein', {}, member);
        redeem(noodles, 60);
        redeem(juice, 40);
        const saved = Order.toOrderData(manager.order!);
        manager.clear();
        manager.createSwitchCourtOrder(court, noodles, 'dinein', {}, member);
        manager.reconstructOrder(saved);
        expect(spent()).toEqual([60, 40]);

        manager.saveOrderCheckpoint();
        manager.minusOrderItem(manager.manager!.order!.orderitems[0]);
        redeem(juice, 40);
        manager.restoreLastOrderCheckpoint();
        expect(spent()).toEqual([60, 40]);
      });
    });

    it('refuses another court, also after the order has gone', () => {
      manager.clear();
      manager.createSwitchCourtOrder(Object.assign(new Court(), { id: 6 }), juice, 'dinein');
      expect(manager.order).toBeNull();
      expect(manager.court).toBe(court);
    });
  });

  /** A copy of the cart in work, where it was filled. */
  const keepAt = (storeId: number, mode: string, cart = manager.order) => {
    const there = TestBed.inject(Places).book.arrive({ storeId, mode }, 'link');
    const { cartId } = cart!;
    there.cart = { ...Order.toOrderData(cart!), cartId } as unknown as Order;
    there.choice = { asap: true, storeId: 704, mode };
    return there;
  };

  it('forgets an order, but not what is offered for the next one', () => {
    manager.createOrder(storeWith(1, 8), 'dinein');
    manager.bundledOffer = [{ id: 7 } as never];
    manager.clear();
    expect(manager.isEmpty()).toBe(true);
    expect(manager.bundledOffer).toHaveLength(1);
  });

  it.each([
    ['catering', null],
    ['takeaway', 704],
  ])('a placed order for %s leaves the choice of the store %s', (mode, storeId) => {
    const store = storeWith(1, 8);
    manager.createOrder(store, mode);
    addFrom(manager, store);
    const there = keepAt(1, mode);
    manager.clear({ id: 7, type: mode });
    expect([there.cart, there.choice?.storeId ?? null]).toEqual([null, storeId]);
  });

  it.each([
    ['leaves the cart alone', 'another', 8],
    ['ends the cart that it was made of, and no other', 'this', undefined],
  ])('an earlier order that is paid again %s', (_, madeOf, total) => {
    const store = storeWith(1, 8);
    const { cartId } = manager.createOrder(store, 'dinein');
    addFrom(manager, store);
    const [copy, other] = [
      keepAt(1, 'dinein'),
      keepAt(2, 'takeaway', Object.assign(new Order(), manager.order, { cartId: 'other' })),
    ];
    writePosts([{ uuid: 'A', cart: madeOf === 'this' ? cartId : 'another', units: unitsOf(manager.order!) }]);
    keepCartAfter({ id: 7, uuid: 'A' });

    manager.standIn(Data.toData(Order, { id: 7, total: 5 }));
    // As some gateways do on the way to their page.
    manager.clearOrderItems();
    expect(manager.order?.total).toBe(5);
    manager.clear({ id: 7, uuid: 'A' });
    expect(manager.order?.total).toBe(total);
    expect([!!copy.cart, !!other.cart]).toEqual([!!total, true]);
  });

  it.each<[string, (code: string) => void, string | null]>([
    ['that was typed ends with its store', (code) => manager.setPromoCode(code), null],
    [
      'from a link waits for the first order',
      (code) => {
        manager.brought.add(code);
        manager.setPromoCode(code);
      },
      'TEN',
    ],
  ])('a promo code %s', (_, take, left) => {
    const owners = TestBed.inject(Owners);
    owners.begin('store', 101);
    take('TEN');
    owners.begin('store', 101);
    expect(manager.promoCode).toBe('TEN');
    owners.begin('store', 102);
    expect(manager.promoCode).toBe(left);
    manager.clear();
    owners.begin('store', 103);
    expect(manager.promoCode).toBeNull();
  });

  it('after a reload the codes and coupons are what they were, but for what was chosen since', () => {
    const [old, chosen] = [{ id: 7 }, { id: 8 }] as never[];
    Object.assign(manager, { promoCode: 'LINK', promoCodes: ['TYPED'], bundledOffer: [old] });
    manager.couponSetKeyMap = { TYPED: 4 };
    manager.brought.add('LINK');
    const stored = JSON.stringify(manager.getBenefits());
    manager.clear();
    manager.bundledOffer = [chosen];
    manager.restoreBenefits(JSON.parse(stored) as OrderBenefits);
    const { promoCode, promoCodes, couponSetKeyMap, bundledOffer } = manager;
    expect([promoCode, promoCodes, couponSetKeyMap]).toEqual(['LINK', ['TYPED'], { TYPED: 4 }]);
    expect(bundledOffer).toEqual([chosen]);
    TestBed.inject(Owners).begin('store', 102);
    expect([manager.promoCode, manager.promoCodes]).toEqual(['LINK', []]);
  });

  it('what a member has chosen leaves with them, also from a cart whose place a bill has taken', () => {
    const store = storeWith(1, 8);
    manager.createOrder(store, 'dinein');
    addFrom(manager, store);
    manager.selectedOffers = [{ id: 7 } as never];
    manager.bundledOffer = [{ id: 8 } as never];
    manager.order!.receiptOption = { type: 'carrier', value: '/ANA1234' } as never;
    manager.standIn(Data.toData(Order, { id: 7, total: 5 }));
    for (const owner of ['login', 'person'] as const) TestBed.inject(Owners).begin(owner);
    manager.endStandIn();
    expect([manager.selectedOffers, manager.bundledOffer, manager.order?.total]).toEqual([[], [], 8]);
    expect(manager.order?.receiptOption).toBeUndefined();
  });

  it.each([
    ['filled before their login ended', 1, true],
    ['that a guest has begun since', 0, false],
  ])('another member who signs in finds the cart %s', (_, units, isTold) => {
    const owners = TestBed.inject(Owners);
    const store = storeWith(1, 8);
    const fill = () => {
      manager.createOrder(store, 'dinein');
      for (const note of ['no nuts', '']) addFrom(manager, store).note = note;
      manager.keepWishes({ note: 'Allergic' });
      manager.promoCodes = ['WELCOME10'];
    };
    fill();
    owners.begin('login');
    expect([manager.getCount(), manager.promoCodes]).toEqual([2, ['WELCOME10']]);
    if (!isTold) fill();
    owners.begin('person');
    expect([2 - manager.getCount(), !manager.order?.wishes]).toEqual([units, isTold]);
    expect(manager.promoCodes).toEqual(isTold ? [] : ['WELCOME10']);
    expect(manager.order?.news).toEqual(isTold ? [LEFT_WITH_MEMBER] : undefined);
  });

  it.each([
    ['hears after a payment that was given up', false, 1],
    ['never hears of a cart that was paid', true, 0],
  ])('whoever is paying when its member leaves %s what the cart has lost', (_, isPaid, times) => {
    vi.useFakeTimers();
    const told = vi.spyOn(TestBed.inject(DialogService), 'showNews').mockReturnValue();
    const context = TestBed.inject(OrderContext);
    const owners = TestBed.inject(Owners);
    const store = storeWith(1, 8);
    manager.createOrder(store, 'dinein');
    addFrom(manager, store).note = 'no nuts';
    owners.begin('login');
    context.isPaying = true;
    owners.begin('person');
    expect(told).not.toHaveBeenCalled();
    context.isPaying = false;
    if (isPaid) manager.clear();
    vi.advanceTimersByTime(1000);
    expect(told).toHaveBeenCalledTimes(times);
  });

  it.each<[string, string[] | string | undefined, (string | undefined)[], number, boolean]>([
    ['any order', ['all'], [undefined], 0, true],
    ['orders of the mode', 'dinein,takeaway', [undefined], 0, true],
    ['other modes', ['delivery'], [undefined], 0, false],
    ['an amount to pay', ['all'], [undefined], 0.1, false],
    ['an empty order', ['all'], [], 0, false],
    ['items paid by points', undefined, ['points', 'points'], 0, true],
    ['points and others', undefined, ['points', 'unlock'], 0, false],
  ])('decides on checking out for nothing: %s', (_name, allowZeroTotalType, kinds, amount, expected) => {
    const store = storeWith(1, 8, { allowZeroTotalType });
    manager.createOrder(store, 'dinein');
    kinds.forEach((kind) => addFrom(manager, store, kind));
    expect(manager.isAllowCheckoutZeroTotal(amount)).toBe(expected);
  });
});
