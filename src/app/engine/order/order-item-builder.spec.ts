import { makeStore, menuOf } from '../../../testing/make-store';
import type { Json } from '../../model/data';
import { OrderItemBuilder } from './order-item-builder';

const sides = [
  { id: 200, name: 'Fries', price: 3, weighting: 30 },
  { id: 201, name: 'Salad', price: 4, mgroupIds: [30], weighting: 20 },
  { id: 202, name: 'Cake', price: 5, messageLimit: 20 },
];

/** A set with one group of sides. */
function openSet(group: Json = {}, settings: Json = {}) {
  const store = makeStore(
    menuOf([{ price: 10, groupIds: [20], combo: true, marker: 'takeaway' }], {
      settings,
      groups: [
        { id: 20, name: 'Sides', items: sides, ...group },
        { id: 30, name: 'Dressing', items: [{ id: 300, name: 'Oil', price: 0 }] },
      ],
    }),
  );
  const [category] = store.menu!.categories;
  const builder = new OrderItemBuilder(store);
  const [main] = category.groups[0].items;
  builder.setCategory(category);
  builder.setOriginGroups(category.groups[0], main);
  builder.setItem(category.groups[0], main, 0);
  return { store, category, builder, group: store.menu!.gmap![20] };
}

describe('OrderItemBuilder', () => {
  it('keeps units apart that can differ, and joins all others', () => {
    const { builder, group } = openSet();
    const [fries, salad, cake] = group.items;
    for (const item of [fries, fries, salad, salad, cake, cake]) {
      builder.plusItem(group, item, 1);
    }
    expect(builder.findItems(1).map(({ id, quantity }) => [id, quantity])).toEqual([
      [200, 2],
      [201, 1],
      [201, 1],
      [202, 1],
      [202, 1],
    ]);
    const [, first, second] = builder.findItems(1);
    expect(first.addTime).not.toBe(second.addTime);
    builder.minusItem(group, salad, 1);
    expect(builder.findItems(1)[1]).toBe(first);
    expect([200, 201, 202].map((id) => builder.getQuantityInGroup(1, id))).toEqual([2, 1, 2]);
  });

  it('builds a line of copies with its price, flags and the given quantity', () => {
    const { builder, group, category } = openSet();
    category.igMode = 'combo';
    builder.setItem(group, group.items[1], 1, 2);
    const line = builder.build(3)!;
    expect(line).toMatchObject({
      quantity: 3,
      total: 18,
      combo: true,
      modifiable: true,
      takeout: true,
      categoryId: 1,
    });
    expect(line.groups[1].items[0]).not.toBe(group.items[1]);
    expect(group.items[1].quantity).toBe(0);
    builder.setCategory(null);
    expect(builder.build()).toBeNull();
  });

  it.each<[string, Json, number, boolean, boolean]>([
    ['required, nothing chosen', { min: 1, max: 2 }, 0, false, false],
    ['required, nothing wanted', { min: 1, max: 2 }, 0, true, false],
    ['optional, nothing wanted', { min: 1, max: 2, optional: true }, 0, true, true],
    ['optional, not answered', { min: 1, max: 2, optional: true }, 0, false, false],
    ['may be skipped', { min: 0, max: 2, optional: true, skippable: true }, 0, false, true],
    ['enough', { min: 1, max: 2 }, 1, false, true],
    ['full, though the minimum is higher', { min: 3, max: 2 }, 2, false, true],
  ])('tells whether a group is complete: %s', (_name, fields, units, noneWanted, expected) => {
    const { builder, group } = openSet(fields);
    for (let unit = 0; unit < units; unit++) {
      builder.plusItem(group, group.items[0], 1);
    }
    if (noneWanted) {
      builder.noNeedConfirm[group.id] = true;
    }
    expect(builder.isGroupCompleted(group)).toBe(expected);
  });

  it('counts weights where the menu does', () => {
    const { builder, group } = openSet(
      { min: 5, max: 5, minItemWeighting: 50, maxItemWeighting: 90 },
      { itemCountType: 'weighting' },
    );
    const [fries, salad] = group.items;
    builder.plusItem(group, fries, 1);
    expect(builder.isGroupCompleted(group)).toBe(false);
    builder.plusItem(group, salad, 1);
    builder.plusItem(group, salad, 1);
    expect(builder.getTotalWeightOfAllSelectedItemsInItemGroup(group)).toBe(70);
    expect(builder.isGroupCompleted(group)).toBe(true);
    expect([salad, fries].map((item) => builder.isWeightValidForNextAdd(group, item, 1))).toEqual([
      true,
      false,
    ]);
  });

  it('fills a group by tenths, which binary numbers miss', () => {
    const limits = { minItemWeighting: 0.3, maxItemWeighting: 0.3 };
    const { builder, group } = openSet(limits, { itemCountType: 'weighting' });
    const [fries] = group.items;
    fries.weighting = 0.1;
    const hasRoom = () => builder.isWeightValidForNextAdd(group, fries, 1);
    for (let unit = 0; unit < 3; unit++) {
      expect([hasRoom(), builder.isGroupCompleted(group)], `with ${unit}`).toEqual([true, false]);
      builder.plusItem(group, fries, 1);
    }
    expect([hasRoom(), builder.isGroupCompleted(group)]).toEqual([false, true]);
  });

  it('loads a line again, with the modifiers of each unit', () => {
    const { builder, group, store, category } = openSet();
    builder.plusItem(group, group.items[1], 1);
    const line = builder.build()!;
    const salad = line.groups[1].items[0];
    salad.mgroups = [
      Object.assign(OrderItemBuilder.cloneIG(store.menu!.gmap![30]), { items: [store.menu!.imap![300]] }),
    ];

    const again = new OrderItemBuilder(store);
    expect(again.findOrigins(line)).toMatchObject({
      category,
      itemIg: category.groups[0],
      item: { id: 100 },
    });
    again.transferAllItems(line, category.groups[0].items[0].groups);
    const [loaded] = again.findItems(1);
    expect(loaded).not.toBe(salad);
    expect(loaded).toMatchObject({
      id: 201,
      addTime: salad.addTime,
      mgroups: [{ id: 30, items: [{ id: 300 }] }],
    });

    const copy = again.clone();
    copy.plusItem(group, group.items[0], 1);
    expect(again.findItems(1)).toHaveLength(1);
  });
});
