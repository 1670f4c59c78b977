import { Data } from '../data';
import { Order } from './order';

const items = [
  { id: 1, quantity: 2, baseQty: 1, name_zh: '茶' },
  { id: 2, quantity: 1, baseQty: 1 },
  { id: 3, quantity: 0 },
];
const lines = [{ quantity: 4, groups: [{ id: 9, items }] }];
const toText = (order: object, onlyPositiveQty?: boolean) =>
  JSON.parse(
    JSON.stringify(Order.toOrderData(Data.toData(Order, order), onlyPositiveQty), Data.JsonReplacer),
  );
const quantities = (order: { orderitems: [{ groups: [{ items: { quantity: number }[] }] }] }) =>
  order.orderitems[0].groups[0].items.map(({ quantity }) => quantity);

describe('the order as JSON', () => {
  it('takes included units off for the checkout only', () => {
    const order = { orderitems: lines };
    expect(quantities(toText(order))).toEqual([2, 1, 0]);
    expect(quantities(toText(order, true))).toEqual([1]);
    expect(toText(order, true).orderitems[0]).toMatchObject({ quantity: 4, category: {} });
    expect(toText(order).orderitems[0].groups[0].items[0].name_zh).toBe('茶');
  });

  it('writes some fields only when they say something', () => {
    const plain = toText({ multiOrderDiscount: 3 });
    expect(plain).toMatchObject({ usedPointsForItem: 0, usedPointsToMoney: 0, offers: [], orderitems: [] });
    for (const key of ['usedPoints', 'spot', 'session', 'subs', 'multiOrderDiscount']) {
      expect(plain).not.toHaveProperty(key);
    }
    expect(toText({ usedPoints: 120, spot: 'A1' })).toMatchObject({ usedPoints: 120, spot: 'A1' });
  });

  it('keeps the stores of a food court whole, and no caches', () => {
    const sub = Data.toData(Order, { storeId: 5, orderitems: lines });
    const order = toText({ subs: [sub], extra: { _desc: 'cached', note: 'kept' } }, true);
    expect(quantities(order.subs[0])).toEqual([2, 1, 0]);
    expect(order.extra).toEqual({ note: 'kept' });
  });
});
