import { Data } from '../data';
import { Item } from '../items/item';
import { isPublished } from './availability';
import { processMenu } from './menu-links';
import { Menu } from './store';

const link = (json: object) => processMenu(Data.toData(Menu, json));

describe('processMenu', () => {
  beforeEach(() => vi.spyOn(console, 'warn').mockClear().mockReturnValue());

  it('links groups, choices and modifiers, and skips what the menu lacks', () => {
    const menu = link({
      categories: [
        { id: 1, groupIds: [10, 99] },
        { id: 2, groupIds: [11] },
      ],
      groups: [
        { id: 10, items: [{ id: 100, backendId: 'P100', groupIds: [11, 98], mgroupIds: [12] }] },
        { id: 11, items: [{ id: 100 }, { id: 101 }] },
        { id: 12, items: [{ id: 102 }] },
      ],
    });
    const set = menu.cmap![1].groups[0].items[0];
    expect(menu.cmap![1].groups).toHaveLength(1);
    expect(set.groups).toEqual([menu.gmap![11]]);
    expect(set.mgroups).toEqual([menu.gmap![12]]);
    expect(menu.rimap!['P100']).toBe(menu.rimap![100]);
    expect(menu.rimap![100].c.id).toBe(1);
    expect(console.warn).toHaveBeenCalledWith('Menu: these groups are missing: 99, 98');
  });

  it('fills references from their base item, except where they say more', () => {
    const menu = link({
      items: [{ id: 5, name: 'Tea', price: 12, groupIds: [11] }],
      groups: [
        {
          id: 10,
          items: [
            { '@id': 5, id: 50, price: 0 },
            { '@id': 5, id: 51, price: 9 },
            { '@id': 6, id: 52 },
          ],
        },
      ],
    });
    expect(menu.gmap![10].items.map(({ name, price }) => [name, price])).toEqual([
      ['Tea', 12],
      ['Tea', 9],
      [undefined, undefined],
    ]);
    expect(menu.gmap![10].items[0].groupIds).toEqual([11]);
  });

  it('sorts variations under their parents', () => {
    const items = [
      { id: 1, parentId: 1 },
      { id: 2, parentId: 1 },
      { id: 3, parentId: 2 },
      { id: 4, parentId: 9 },
    ];
    const group = link({ groups: [{ id: 10, items }] }).gmap![10];
    expect(group.parentItems!.map(({ id }) => id)).toEqual([1, 3, 4]);
    expect(group.items[0].variations!.map(({ id }) => id)).toEqual([2]);
  });

  it('breaks the link of a set that contains itself, and says so once', () => {
    const menu = link({
      categories: [{ id: 1, groupIds: [10] }],
      groups: [
        { id: 10, items: [{ id: 100, groupIds: [10, 11] }] },
        { id: 11, items: [{ id: 101 }] },
      ],
    });
    expect(menu.imap![100].groups.map(({ id }) => id)).toEqual([11]);
    expect(console.warn).toHaveBeenCalledTimes(1);
  });
});

it.each([
  [{ 7: { 1: 0 } }, false],
  [{ '7.1': { 1: 0 } }, false],
  [{ '7.0': { 1: 0 } }, true],
  [{ 7: { 2: 0 } }, true],
  [{}, true],
])('the publish map %j decides for the category and the place of the group', (cmap, published) => {
  const { cmap: categories, gmap } = link({
    categories: [{ id: 7, groupIds: [20, 21] }],
    groups: [{ id: 20 }, { id: 21, cmap, items: [{ id: 1 }] }],
  });
  expect(isPublished(categories![7], gmap![21], gmap![21].items[0])).toBe(published);
});

it('a level price of 0 is a price, a missing one is not', () => {
  const item = Data.toData(Item, { price: 8, price1: 7, price3: 0, published: null });
  expect([0, 1, 3, 4].map((level) => Item.getPrice(item, level))).toEqual([7, 7, 0, 8]);
  expect(item.published).toBe(true);
});
