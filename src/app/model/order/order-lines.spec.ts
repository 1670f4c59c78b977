import { Item, ItemGroup } from '../items/item';
import { OrderItem } from '../items/order-item';
import { findLineToJoin } from './order-lines';

const soup = (fields: Partial<Item> = {}) => Object.assign(new Item(), { id: 7, price: 5, ...fields });
const lineOf = (item: Item, fields: Partial<OrderItem> = {}) =>
  Object.assign(new OrderItem(), { groups: [Object.assign(new ItemGroup(), { items: [item] })], ...fields });

describe('a further unit of a dish', () => {
  const sauce = [Object.assign(new ItemGroup(), { id: 3 })];
  it.each<[string, Partial<Item>, Partial<OrderItem>, Partial<Item>, Partial<OrderItem>, boolean]>([
    ['the same', {}, {}, {}, {}, true],
    ['nothing said in other ways', { points: 0 }, { discountId: '', note: '' }, {}, {}, true],
    ['another dish', {}, {}, { id: 8 }, {}, false],
    ['for points beside one for money', {}, {}, { price: 0, points: 60 }, { categoryType: 'points' }, false],
    ['for money beside one for points', { price: 0, points: 60 }, { categoryType: 'points' }, {}, {}, false],
    ['at another price', {}, {}, { price: 6 }, {}, false],
    ['beside one of a discount', {}, { discountId: 9, categoryType: 'unlockItem' }, {}, {}, false],
    ['of the same discount', {}, { discountId: 9 }, {}, { discountId: '9' }, true],
    ['without the remark of the other', {}, { note: 'no nuts' }, {}, {}, false],
    ['with the same remark', {}, { note: 'no nuts' }, {}, { note: 'no nuts' }, true],
    ['beside one with modifiers', { mgroups: sauce }, {}, {}, {}, false],
    ['that is a coupon', { type: 'coupon' }, {}, { type: 'coupon' }, {}, false],
  ])('%s', (_, inCart, line, item, unit, joins) => {
    const lines = [lineOf(soup(inCart), line)];
    const search = { anyModifiers: false, anyGroupCount: false };
    expect(findLineToJoin(lines, { item: soup(item), ...unit }, search)).toBe(joins ? lines[0] : null);
  });
});
