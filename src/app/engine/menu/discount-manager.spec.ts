import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../testing/enter-store';
import { Data, type Json } from '../../model/data';
import { Discount } from '../../model/discounts/discount';
import { Reward } from '../../model/discounts/offer';
import { Order } from '../../model/order/order';
import { DiscountManager } from './discount-manager';

const always = { type: 'all' };
const tea = { type: 'item', code: '101' };
const deal = (id: number, conditions: Json[], benefit: Json, more: Json = {}) =>
  Data.toData(Discount, { id, enabled: true, conditions, benefits: [benefit], ...more });
const off = (id: number, amount: number, more?: Json) => deal(id, [always], { type: 'amount', amount }, more);
const percent = (share: number) => ({ type: 'percent', percent: share });

/** A curry for 12.35 and two teas for 4.00 each: 20.35. */
function start(menu: Json = {}) {
  const dishes = [12.35, 4].map((price) => ({ price, serviceChargeable: true }));
  const { orderManager, store } = enterStore(dishes, menu);
  [100, 101, 101].forEach((id) => orderManager.addSingleItemById(id));
  const manager = orderManager.getActiveManager()!;
  return { store, manager, order: manager.order!, discounts: TestBed.inject(DiscountManager) };
}

const amounts = (order: Order) => order.discounts.map(({ id, amount }) => [id, amount]);

describe('DiscountManager', () => {
  it.each<[string, Discount[], unknown[], number]>([
    [
      'the higher priority goes first, and the next works on what is left',
      [deal(1, [{ ...always, discounted: true }], percent(10)), off(2, 5, { priority: 9 })],
      [
        [2, 5],
        [1, 1.54],
      ],
      13.81,
    ],
    [
      'of a group only the highest priority applies',
      [off(1, 1, { group: 'a' }), off(2, 2, { group: 'a', priority: 1 }), off(3, 3, { group: 'b' })],
      [
        [2, 2],
        [3, 3],
      ],
      15.35,
    ],
    [
      'of those that stand alone only the first that applies',
      [
        deal(1, [{ type: 'total', amount: 50 }], percent(50), { alone: true }),
        off(2, 2, { alone: true }),
        off(3, 3, { alone: true }),
        off(4, 4),
      ],
      [
        [2, 2],
        [4, 4],
      ],
      14.35,
    ],
    [
      'an unlock is listed without an amount, and shuts out no other',
      [deal(1, [always], { type: 'unlock', code: '7' }, { alone: true }), off(2, 2, { alone: true })],
      [
        [1, undefined],
        [2, 2],
      ],
      18.35,
    ],
    [
      'the condition about items decides the amount, and a line is discounted once',
      [deal(1, [always, tea], percent(50)), deal(2, [tea], percent(25))],
      [[1, 2]],
      18.35,
    ],
    [
      'a fixed price for two units of a group',
      [deal(1, [{ type: 'itemgroup', code: '10' }], { type: 'fixedamount', fixedamount: 3, max: 2 })],
      [[1, 10.35]],
      10,
    ],
    [
      'none that is off, out of its period, empty or only partly satisfied',
      [
        off(1, 1, { enabled: false }),
        off(2, 1, { periods: ['X'] }),
        off(3, 1, { conditions: [] }),
        off(4, 1, { benefits: [] }),
        deal(5, [always, { type: 'code', code: 'HI' }], percent(10)),
      ],
      [],
      20.35,
    ],
    ['never less than nothing to pay', [off(1, 30)], [[1, 30]], 0],
  ])('%s', (_name, promotions, applied, grandTotal) => {
    const { order, manager, store, discounts } = start({ periods: [{ code: 'L' }] });
    // Each run starts afresh, with a manager or without.
    order.store = store;
    for (const calculator of [manager, undefined, manager]) {
      discounts.applyPromotions(order, promotions, calculator);
      expect([amounts(order), order.grandTotal]).toEqual([applied, grandTotal]);
    }
  });

  it('lets the charges follow the discount', () => {
    const settings = { serviceChargeApplyAfterDiscounted: true };
    const { order, manager, discounts } = start({ serviceCharge: 10, settings });
    discounts.applyPromotions(order, [off(1, 10.35)], manager);
    expect(order).toMatchObject({ discount: 10.35, serviceCharge: 1, grandTotal: 11 });
  });

  it('only asks whether a promotion would apply', () => {
    const { order, store, discounts } = start();
    const reaches = (amount: number) =>
      discounts.checkPromotionConditionCanApply(
        order,
        deal(1, [{ type: 'total', amount }], percent(10)),
        store,
      );
    expect([reaches(20), reaches(21), order.discounts, order.grandTotal]).toEqual([true, false, [], 20.35]);
  });

  it('tells whether the order still earns a reward', () => {
    const { order, discounts } = start();
    const earns = (amount: number) => {
      const discount = { id: 1, conditions: [{ type: 'total', amount }] };
      return discounts.isReawardSatisfied(Data.toData(Reward, { discount }), order);
    };
    expect(earns(21)).toBe(true);
    order.promotions = [off(1, 5)];
    expect([earns(20), earns(21)]).toEqual([true, false]);
  });

  it('takes the plain records of a food court off its whole order, to one place', () => {
    const { order: sub, discounts } = start();
    const order = Data.toData(Order, { total: sub.total, subs: [sub] });
    const records = [{ id: 1, conditions: [always], benefits: [percent(10)] }] as Discount[];
    discounts.applyWholeOrderDiscounts(order, records);
    discounts.applyWholeOrderDiscounts(order, records);
    expect([amounts(order), order.discount, order.grandTotal]).toEqual([[[1, 2.04]], 2, 18.31]);
  });

  it('picks the discounts of a brand, or those of none', () => {
    const all = [off(1, 1, { brandIds: [7] }), off(2, 1, { brandIds: [8] }), off(3, 1)];
    const { discounts } = start();
    expect(discounts.getAvailableDiscount(all, 7)).toEqual([all[0]]);
    expect(discounts.getAvailableDiscount(all, 7, true)).toEqual([all[2]]);
  });
});
