import { makeStore, menuOf } from '../../../testing/make-store';
import { startOrder } from '../../../testing/start-order';
import { Data, type Json } from '../../model/data';
import type { Item } from '../../model/items/item';
import { OrderItem } from '../../model/items/order-item';
import { Order } from '../../model/order/order';
import type { Store } from '../../model/store/store';
import { TaxRule } from '../../model/store/store-records';
import { OrderItemBuilder } from './order-item-builder';
import type { StoreOrderManager } from './store-order-manager';

const items = [
  { name: 'Soup', price: 6, min: 2 },
  { name: 'Burger', price: 9, mgroupIds: [30], serviceChargeable: true, packing: 1 },
  { name: 'Voucher', price: 5, type: 'coupon' },
  { name: 'Free drink', price: 0, points: 40, max: 3 },
];

const menu = {
  categories: [
    { id: 1, name: 'Mains', groupIds: [10], published: true },
    { id: 2, name: 'Sides', groupIds: [20], published: true },
    { id: 3, name: 'Cutlery', groupIds: [40], published: true, type: 'accessory' },
  ],
  unlocks: [{ id: 4, name: 'Deals', groupIds: [20], type: 'unlock' }],
  groups: [
    { id: 20, name: 'Sides', items: [{ id: 200, name: 'Fries', price: 3 }] },
    {
      id: 30,
      name: 'Toppings',
      items: [{ id: 300, name: 'Cheese', price: 1.5, serviceChargeable: true }],
      max: 3,
    },
    { id: 40, name: 'Cutlery', items: [{ id: 400, name: 'Fork', price: 0 }] },
  ],
};

const itemIds = (manager: StoreOrderManager) =>
  manager.order!.orderitems.map((line) => OrderItem.getMainItem(line)!.id);

describe('StoreOrderManager', () => {
  let store: Store;
  let manager: StoreOrderManager;
  const tracked: [string, OrderItem][] = [];

  const add = (itemId: number, categoryId = 1, useMinimum = false) => {
    const category = store.menu!.cmap![categoryId];
    const [group] = category.groups;
    const item = group.items.find(({ id }) => id === itemId)!;
    return manager.addSingleItem(category, group, item, false, false, undefined, useMinimum);
  };

  /** A burger with that many slices of cheese. */
  const addBurger = (cheese: number) => {
    const { c, ig, i } = manager.reverseLookupItem(101)!;
    const line = manager.createOrderItem(c, ig, i);
    const toppings = store.menu!.gmap![30];
    const chosen = OrderItemBuilder.cloneItem(toppings.items[0]);
    chosen.quantity = cheese;
    OrderItem.getMainItem(line)!.mgroups = [
      Object.assign(OrderItemBuilder.cloneIG(toppings), { items: [chosen] }),
    ];
    manager.addOrderItem(line);
    return line;
  };

  beforeEach(() => {
    store = makeStore(menuOf(items, { ...menu, serviceCharge: 10 }));
    tracked.length = 0;
    manager = startOrder(store, 'byod', tracked);
  });

  it('adds to the line of a single item, but never to one with modifiers or to a coupon', () => {
    add(100);
    expect(add(100).quantity).toBe(2);
    const withCheese = addBurger(1);
    expect(add(101)).not.toBe(withCheese);
    expect(add(102)).not.toBe(add(102));
    expect(manager.order!.total).toBe(6 * 2 + 10.5 + 9 + 5 * 2);
  });

  it('starts a line at the minimum of its item and takes it away as a whole from there', () => {
    const line = add(100, 1, true);
    expect(line.quantity).toBe(2);
    manager.minusItem(OrderItem.getMainItem(line)!, false, false, true);
    expect(manager.isEmpty()).toBe(true);
    expect(tracked.map(([event]) => event)).toEqual(['add', 'remove']);
  });

  it('tells web analytics how many were added and taken off, not how many there are', () => {
    const line = add(101);
    add(101);
    add(101);
    manager.minusOrderItem(line);
    manager.minusOrderItem(line, true);
    const edited = add(101);
    for (const quantity of [3, 3, 1]) manager.replaceOrderItem(edited, edited, quantity);
    const told = tracked.map(([event, { quantity }]) => `${event} ${quantity}`);
    expect(told).toEqual(['add 1', 'add 1', 'add 1', 'remove 1', 'remove 2', 'add 1', 'add 2', 'remove 2']);
  });

  it('puts plain lines first, by their group, and accessories last; these are not counted', () => {
    add(400, 3);
    add(200, 4);
    add(200, 2);
    add(101);
    expect(itemIds(manager)).toEqual([101, 200, 200, 400]);
    expect(manager.count).toBe(3);
  });

  it('refuses what the points of the member do not cover, and changes nothing', () => {
    manager.setUserPoints({ membership: { usablePoints: 90 } });
    add(103);
    add(103);
    expect(() => add(103)).toThrow(expect.objectContaining({ name: 'points-not-enough', layout: 'toast' }));
    expect(manager.order).toMatchObject({ usedPoints: 80, orderitems: [{ quantity: 2 }] });

    manager = startOrder(store);
    manager.setUserPoints({ membership: { usablePoints: 90 } });
    manager.setUserPoints(null);
    expect(() => add(103)).toThrow();
  });

  it('counts the points of all units, and those of what goes', () => {
    manager.setUserPoints({ membership: { usablePoints: 100 } });
    const line = add(103);
    expect(() => manager.replaceOrderItem(line, manager.duplicateOrderItem(line), 2)).toThrow();
    expect(manager.order).toMatchObject({ usedPoints: 80, orderitems: [{ quantity: 1 }, { quantity: 1 }] });
    manager.minusOrderItem(manager.order!.orderitems[1]);
    manager.replaceOrderItem(line, line, 2);
    expect(manager.order!.usedPoints).toBe(80);
    expect(() => manager.duplicateOrderItem(line)).toThrow();
  });

  it('sells plain dishes to a member whose points have shrunk below what the cart costs', () => {
    manager.setUserPoints({ membership: { usablePoints: 90 } });
    add(103);
    manager.setUserPoints({ membership: { usablePoints: 10 } });
    add(101);
    expect(itemIds(manager)).toEqual([103, 101]);
  });

  it.each([
    ['byod', 10, 10, true],
    ['byod', 10, 9, false],
    ['takeaway', 10, 10, false],
    ['byod', 0, 10, false],
    ['byod', undefined, 10, false],
  ])('limits an order in mode %s with at most %s units, holding %s: %s', (mode, maxItems, units, over) => {
    store.menu!.maxItems = maxItems;
    manager = startOrder(store, mode);
    add(101).quantity = units;
    manager.calculate();
    expect(manager.checkOrderMaxItem(1)).toBe(over);
  });

  it.each([
    [undefined, true],
    [0, false],
    [3, false],
    [2, true],
  ])('limits an item with max %s, two of which are in the order: %s', (max, over) => {
    const item = OrderItem.getMainItem(add(101))!;
    add(101);
    expect(manager.checkAddItemMax(Object.assign(item, { max }), 1)).toBe(over);
  });

  it('removes the lines that a discount unlocked, and no others', () => {
    const { c, ig, i } = { c: store.menu!.cmap![4], ig: store.menu!.gmap![20], i: store.menu!.imap![200] };
    manager.addOrderItem(manager.createOrderItem(c, ig, i), false, '7#1');
    manager.addOrderItem(manager.createOrderItem(store.menu!.cmap![2], ig, i), false, '7#1');
    manager.removeUnlockByDiscountId('7#1');
    expect(manager.order!.orderitems).toMatchObject([{ categoryId: 2 }]);
  });

  it('is posted with all of its figures and lines', () => {
    Object.assign(store.menu!, { pickupItemCharge: 0.5 });
    Object.assign(store.menu!.cmap![1], { cgroupId: 7, departmentId: 8 });
    manager = startOrder(store, 'takeaway');
    Object.assign(manager.order!, { discount: 5, promoCode: 'HELLO', note: 'Ring twice', seats: 2 });
    const line = Object.assign(addBurger(2), { note: 'Well done' });
    manager.addExistingOrderItem(line);

    const unit = {
      inventory: -1,
      points: 0,
      usedPoints: 0,
      discounted: false,
      combo: false,
      baseQty: 0,
      addtime: expect.any(Number),
    };
    const cheese = { ...unit, id: 300, name: 'Cheese', quantity: 2, price: 1.5, mgroups: null };
    const burger = { ...unit, id: 101, name: 'Burger', quantity: 1, price: 9, modifiable: true };
    const toppings = { id: 30, name: 'Toppings', items: [{ ...cheese, modifiable: false, modifier: true }] };
    expect(JSON.parse(JSON.stringify(Order.toOrderData(manager.order!, true)))).toEqual({
      // 2 × 12.00, less 5.00, with 10 % for service and two packages
      total: 24,
      discount: 5,
      serviceCharge: 2.4,
      handling: 1,
      payFee: 0,
      grandTotal: 22.4,
      storeId: 900,
      type: 'takeaway',
      deviceId: 'device',
      seats: 2,
      note: 'Ring twice',
      uuid: manager.order!.uuid,
      sourceUrl: location.href,
      itemsCount: 0,
      promoCode: 'HELLO',
      usedPointsForItem: 0,
      usedPointsToMoney: 0,
      canUseEcredit: 0,
      eqvEcreditAmt: 0,
      offers: [],
      orderitems: [
        {
          total: 12,
          quantity: 2,
          handling: 1,
          serviceCharge: 2.4,
          points: 0,
          note: 'Well done',
          category: { id: 1, name: 'Mains' },
          categoryId: 1,
          cgroupId: 7,
          departmentId: 8,
          combo: false,
          recommended: false,
          groups: [{ id: 10, name: 'Mains', items: [{ ...burger, modifier: false, mgroups: [toppings] }] }],
        },
      ],
    });
  });

  describe('with a stored order', () => {
    const save = (): Json => JSON.parse(JSON.stringify(Order.toOrderData(manager.order!))) as Json;

    it('comes back with the same lines and figures', () => {
      manager = startOrder(store, 'takeaway');
      store.menu!.pickupItemCharge = 0.5;
      addBurger(2);
      add(100).note = 'Hot, please';
      const saved = save();
      const { total, serviceCharge, handling, grandTotal } = manager.order!;
      expect({ total, serviceCharge, handling, grandTotal }).toEqual({
        total: 18,
        serviceCharge: 1.2,
        handling: 0.5,
        grandTotal: 19.7,
      });

      manager = startOrder(store, 'takeaway', tracked);
      let savedAgainAs: string | undefined;
      manager['subscribeService'].next = () => void (savedAgainAs = manager.order!.uuid);
      manager.reconstructOrder(saved);
      expect(savedAgainAs).toBe(saved['uuid']);
      expect(manager.order).toMatchObject({
        total,
        serviceCharge,
        handling,
        grandTotal,
        uuid: saved['uuid'],
      });
      expect(manager.order!.orderitems).toMatchObject([{ total: 12 }, { total: 6, note: 'Hot, please' }]);
      expect(tracked).toEqual([]);
    });

    it('charges today’s prices for the item and its modifiers', () => {
      addBurger(1);
      const saved = save();
      store.menu!.imap![101].price = 11;
      store.menu!.imap![300].price = 5;
      manager = startOrder(store);
      manager.reconstructOrder(saved);
      expect(manager.order!.total).toBe(11 + 5);
    });

    it.each<[string, Partial<Item>, string, object | undefined]>([
      ['what staff have raised', { price: 11 }, 'byod', { cost: { 101: 9 } }],
      ['nothing when a price has fallen', { price: 8 }, 'byod', undefined],
      [
        'nothing when the price of members or of an hour has ended',
        { price: 11, price2: 9 },
        'byod',
        undefined,
      ],
      ['nothing of the prices of another mode', { price: 11 }, 'takeaway', undefined],
    ])('says %s', (_name, prices, mode, changes) => {
      addBurger(1);
      const { cartId } = manager.order!;
      const saved = { ...save(), cartId };
      Object.assign(store.menu!.imap![101], prices);
      manager.renewLines();
      if (mode === 'byod') expect(manager.order!.orderitems[0].changes).toEqual(changes);
      manager = startOrder(store, mode);
      manager.order!.cartId = cartId;
      manager.reconstructOrder(saved);
      manager.renewLines();
      expect(manager.order!.orderitems[0].changes).toEqual(changes);
    });

    it('is taxed as the menu says today', () => {
      store.menu!.taxRules = [Data.toData(TaxRule, { name: 'GST', itemType: 'food', rate1: 0.1 })];
      addBurger(1);
      for (const id of [101, 300]) store.menu!.imap![id].taxGroup = 'food';
      manager.renewLines();
      expect(manager.order!.taxes).toMatchObject([{ total: 9 + 1.5 }]);
    });

    it('costs as many points as the menu says today', () => {
      manager.setUserPoints({ membership: { usablePoints: 60 } });
      add(103);
      store.menu!.imap![103].points = 50;
      manager.renewLines();
      expect(manager.order).toMatchObject({ usedPoints: 50, orderitems: [{ points: 50 }] });
    });

    it('loses only the lines that the menu no longer has', () => {
      add(100);
      add(101);
      add(200, 2);
      const saved = save();
      const group = store.menu!.gmap![10];
      group.items = group.items.filter(({ id }) => id !== 100);
      manager = startOrder(store);
      manager.reconstructOrder(saved);
      expect(itemIds(manager)).toEqual([101, 200]);
    });

    it.each([
      ['without an extra that the menu no longer has', 0, [[101, 9]]],
      ['without a dish that needs it', 1, []],
    ])('comes back %s', (_name, min, expected) => {
      addBurger(2);
      const saved = save();
      const toppings = store.menu!.gmap![30];
      Object.assign(toppings, { min, items: [] });
      manager = startOrder(store);
      manager.reconstructOrder(saved);
      expect(manager.order!.orderitems.map(({ items, total }) => [items[0].id, total])).toEqual(expected);
    });

    it('waits as it is for a menu that has anything of before', () => {
      add(101);
      const { cartId } = manager.order!;
      const saved = { ...save(), cartId };
      const strange = makeStore(menuOf([{ id: 900 }]));
      for (const faulty of [makeStore(menuOf([])), strange]) {
        manager.setStore(faulty);
        manager.renewLines();
        expect(itemIds(manager)).toEqual([101]);
      }
      // It is the menu of now, after all.
      manager.setStore(strange);
      manager.renewLines();
      expect([itemIds(manager), manager.takeRestored()?.lostDishes]).toEqual([[], ['Burger']]);

      manager = startOrder(strange);
      manager.order!.cartId = cartId;
      manager.reconstructOrder(saved);
      expect(itemIds(manager)).toEqual([101]);
      manager.setStore(store);
      manager.renewLines();
      expect(manager.order!.orderitems).toMatchObject([{ categoryId: 1, category: { name: 'Mains' } }]);
    });

    it('has its changes told once, and keeps them for the cart', () => {
      add(101);
      store.menu!.imap![101].name = 'Fish';
      manager.renewLines();
      expect(manager.takeRestored()!.changed).toHaveLength(1);
      const kept = JSON.parse(JSON.stringify(Order.toStoredData(manager.order!))) as Json;
      manager.reconstructOrder(kept, true);
      expect(manager.takeRestored()!.changed).toEqual([]);
      expect(manager.order!.orderitems[0].changes?.was).toEqual({ 101: 'Burger' });
      expect(JSON.stringify(Order.toOrderData(manager.order!))).not.toContain('changes');
    });

    it('has one line for its packages, also when unlocked lines come back', () => {
      Object.assign(store.menu!, { settings: { packageCode: 'BAG' } });
      Object.assign(store.menu!.imap![200], { backendId: 'BAG' });
      manager = startOrder(store, 'takeaway');
      const burger = add(101);
      add(101);
      const saved = save();
      manager.minusOrderItem(burger, true);
      expect(manager.order!.orderitems).toMatchObject([{ categoryId: 4, quantity: 0 }]);
      expect(manager.isEmpty()).toBe(true);

      manager.reconstructOrder(saved, true, false);
      expect(manager.order!.orderitems.map(({ categoryId, quantity }) => [categoryId, quantity])).toEqual([
        [1, 2],
        [4, 2],
      ]);
      expect(manager.order!.total).toBe(2 * 9 + 2 * 3);
    });

    it.each([
      [-2, 1],
      [2.7, 2],
      [1e300, 9999],
      ['many', 1],
    ])('reads a quantity of %s as %s', (quantity, expected) => {
      add(101);
      const saved = save();
      (saved['orderitems'] as Json[])[0]['quantity'] = quantity;
      manager.reconstructOrder(saved, true);
      expect(manager.order!.orderitems).toMatchObject([{ quantity: expected }]);
    });

    it('keeps the service charge on a modifier that the list of all items lacks', () => {
      addBurger(2);
      const saved = save();
      delete store.menu!.imap![300];
      manager.reconstructOrder(saved, true);
      expect(manager.order!.serviceCharge).toBe(1.2);
    });

    it('keeps a line that costs most of the points', () => {
      manager.setUserPoints({ membership: { usablePoints: 50 } });
      add(103);
      manager.saveOrderCheckpoint();
      manager.restoreLastOrderCheckpoint();
      expect(manager.order).toMatchObject({ usedPoints: 40, orderitems: [{ quantity: 1 }] });
    });

    it.each([
      [90, 2],
      [39, 0],
    ])('comes back with what %i points cover, and says that some is lacking', (usablePoints, units) => {
      manager.setUserPoints({ membership: { usablePoints: 120 } });
      [103, 103, 103, 101].forEach((id) => add(id));
      const saved = save();
      manager = startOrder(store);
      manager.setUserPoints({ membership: { usablePoints } });
      manager.reconstructOrder(saved);
      expect(manager.takeRestored()!.unpaidDishes).toHaveLength(1);
      expect([manager.getQuantity({ id: 103 }), manager.getQuantity({ id: 101 })]).toEqual([units, 1]);
    });

    it('counts nothing when no line comes back', () => {
      manager.saveOrderCheckpoint();
      add(101);
      manager.restoreLastOrderCheckpoint();
      expect([manager.count, manager.getQuantity({ id: 101 }), manager.order!.grandTotal]).toEqual([0, 0, 0]);
    });

    it('tells apart units that are made in the same moment', () => {
      addBurger(1);
      const saved = save() as { orderitems: { groups: { items: Json[] }[] }[] };
      const [group] = saved.orderitems[0].groups;
      group.items = Array.from({ length: 500 }, () => group.items[0]);
      const clock = vi.spyOn(Date, 'now').mockReturnValue(1_800_000_000_000);
      manager.reconstructOrder(saved, true);
      clock.mockRestore();
      const units = manager.order!.orderitems[0].groups[0].items;
      expect(new Set(units.map(({ addTime }) => addTime)).size).toBe(500);
    });

    it('goes back to its checkpoint without what a member has taken along since', () => {
      [100, 101].forEach((id) => add(id));
      manager.saveOrderCheckpoint();
      manager.giveUp(({ groups }) => groups[0].items[0].id === 100);
      manager.restoreLastOrderCheckpoint();
      expect(itemIds(manager)).toEqual([101]);
    });

    it('goes back to its checkpoint without unlocked lines', () => {
      add(101);
      manager.addOrderItem(
        manager.createOrderItem(store.menu!.cmap![4], store.menu!.gmap![20], store.menu!.imap![200]),
      );
      manager.saveOrderCheckpoint();
      add(100);
      manager.restoreLastOrderCheckpoint();
      expect(itemIds(manager)).toEqual([101]);
      expect(manager.checkpointOrder).toBeNull();
    });
  });
});
