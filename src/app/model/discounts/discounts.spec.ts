import { Data } from '../data';
import { Order } from '../order/order';
import { Store } from '../store/store';
import { Benefit } from './benefit';
import { Condition } from './condition';
import { Discount } from './discount';

const line = (id: number, quantity: number, total: number, more: object = {}) => ({
  quantity,
  total,
  groups: [{ id: id * 10, items: [{ id, price: total, quantity: 1, pgroupId: id * 10 }] }],
  ...more,
});
const makeOrder = (fields: object) => Data.toData(Order, fields);
const makeDiscount = (condition: object, benefit: object = { type: 'gift' }) => {
  const conditions = [Data.toData(Condition, condition)];
  const benefits = [Data.toData(Benefit, benefit)];
  const discount = Data.toData(Discount, { id: 5, name: 'Deal', backendId: 'D5', conditions, benefits });
  return Object.assign(discount, { conditions, benefits });
};

describe('Condition', () => {
  const tea = line(1, 2, 3);
  const curry = line(2, 1, 12, { categoryId: 8 });
  const taken = { ...tea, discounts: [{ id: 5 }] };

  it.each<[object, object, boolean, number]>([
    [{ type: 'total', amount: 50 }, { total: 120 }, true, 2],
    [{ type: 'total', amount: 9.9 }, { total: 29.7 }, true, 3],
    [{ type: 'total', amount: 50 }, { total: 49.99 }, false, 0],
    [{ type: 'guest' }, { member: { id: 1 } }, false, 0],
    [{ type: 'member', member: true }, { member: { method: 'device' } }, false, 0],
    [{ type: 'member', member: true, tiers: ['gold'] }, { member: { method: 'phone' } }, false, 0],
    [{ type: 'code', code: 'HELLO', ignoreCase: true }, { promoCodes: ['hello'] }, true, 1],
    [{ type: 'code', code: 'HELLO' }, { promoCode: 'hello' }, false, 0],
    [{ type: 'ordertype', code: 'dinein,byod' }, { type: 'delivery' }, true, 1],
    [{ type: 'item', code: '1,7', count: 2 }, { orderitems: [tea, curry] }, true, 1],
    [{ type: 'item', code: '1', count: 3 }, { orderitems: [tea, curry] }, false, 0],
    [{ type: 'item', code: '1' }, { orderitems: [taken] }, false, 0],
    [{ type: 'itemgroup', code: '10' }, { orderitems: [tea, curry] }, true, 2],
    [{ type: 'itemgroup_count', code: '10', count: 2 }, { orderitems: [tea, curry] }, true, 1],
    [{ type: 'exitem', code: '1,2' }, { orderitems: [tea, curry] }, true, 3],
    [{ type: 'exitemgroup', code: '10' }, { orderitems: [{ quantity: 2 }] }, true, 0],
    [{ type: 'welcome' }, {}, false, 1],
  ])('%j', (condition, order, satisfied, applicable) => {
    const discount = makeDiscount(condition);
    expect(discount.conditions[0].isSatisfied(makeOrder(order), discount)).toBe(satisfied);
    expect(discount.conditions[0].applicable).toBe(applicable);
  });

  it('leaves out what the discount itself unlocks', () => {
    const discount = makeDiscount({ type: 'total', amount: 20 }, { type: 'unlock', code: 8 });
    const order = makeOrder({ total: 30, orderitems: [tea, curry] });
    expect(discount.conditions[0].isSatisfied(order, discount)).toBe(false);
  });
});

describe('Benefit', () => {
  const storeWith = (settings: object) => Data.toData(Store, { menu: { settings } });
  const apply = (discount: ReturnType<typeof makeDiscount>, order: object, settings: object = {}) =>
    discount.conditions[0].apply(makeOrder(order), discount, discount.benefits[0], storeWith(settings), 1);

  it.each([
    [{ discountRoundMethod: 'round2discount' }, 3.8],
    [{ discountRoundMethod: 'round2net' }, 3.7],
    [{ discountRoundMethod: 'round2discount', discountRoundingPrecision: 0 }, 4],
    [{}, 3.75],
  ])('rounds 15 per cent of 25 with %j', (settings, amount) => {
    const discount = makeDiscount({ type: 'all' }, { type: 'percent', percent: 15 });
    expect(apply(discount, { total: 25 }, settings)).toBe(amount);
  });

  it('grants an amount as often as the order and the benefit allow', () => {
    const discount = makeDiscount({ type: 'total', amount: 20 }, { type: 'amount', amount: 5, max: 2 });
    expect(apply(discount, { total: 65, grandTotal: 65 })).toBe(10);
  });

  it('takes the cheapest units first', () => {
    const condition = { type: 'item_count', code: 'all', count: 1 };
    const discount = makeDiscount(condition, { type: 'percent', percent: 50, max: 2 });
    expect(apply(discount, { orderitems: [line(2, 2, 12), line(1, 2, 4)] })).toBe(4);
  });

  it('unlocks a category once', () => {
    const unlock = { type: 'unlock', code: '8' };
    const discount = Object.assign(makeDiscount({ type: 'all' }, unlock), { unlocks: [{ id: 8 }] });
    apply(discount, { orderitems: [line(1, 2, 3)] });
    expect(discount.benefits[0]).toMatchObject({ applied: true, used: 0 });
    apply(discount, { orderitems: [line(1, 2, 3, { categoryId: 8 })] });
    expect(discount.benefits[0]).toMatchObject({ applied: false, used: 2 });
  });
});
