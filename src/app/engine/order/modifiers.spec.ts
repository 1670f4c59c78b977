import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { makeStore, menuOf } from '../../../testing/make-store';
import { startOrder } from '../../../testing/start-order';
import { Data, type Json } from '../../model/data';
import { Item, ItemGroup } from '../../model/items/item';
import { OrderItem } from '../../model/items/order-item';
import { ModifierBuilder } from './modifier-builder';
import { ModifierService } from './modifier.service';

/** A dialog on a new line of one item with the given modifier group. */
function open(modifiers: Json[], group: Json) {
  const store = makeStore(
    menuOf([{ price: 10, mgroupIds: [30] }], {
      groups: [
        {
          id: 30,
          name: 'Toppings',
          ...group,
          items: modifiers.map((m, at) => ({ id: 300 + at, price: 1, ...m })),
        },
      ],
    }),
  );
  const manager = startOrder(store);
  const { c, ig, i } = manager.reverseLookupItem(100)!;
  const line = manager.createOrderItem(c, ig, i);
  const builder = new ModifierBuilder(store, line);
  const toppings = store.menu!.gmap![30];
  const [item] = builder.items;
  const service = TestBed.inject(ModifierService);
  return {
    service,
    builder,
    line,
    manager,
    toppings,
    item,
    tap: (at: number) => service.itemClicked(builder, item, toppings, toppings.items[at]),
    minus: (at: number) => service.minusClicked(builder, item, toppings, toppings.items[at]),
    quantities: () => toppings.items.map((modifier) => builder.getQuantity(item, toppings, modifier)),
  };
}

describe('Modifiers', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        {
          provide: TranslateService,
          useValue: {
            instant: (key: string, values?: object) =>
              `${key.split('.').pop()} ${JSON.stringify(values ?? {})}`,
          },
        },
      ],
    });
  });

  it.each<[string, Json, Json[], number[], number[]]>([
    ['one of a group replaces another', { max: 1 }, [{}, {}], [0, 1], [0, 1]],
    ['a second tap takes the only choice out', { max: 1 }, [{}, {}], [1, 1], [0, 0]],
    ['a full group takes nothing more', { max: 2 }, [{}, {}, {}], [0, 1, 2], [1, 1, 0]],
    ['a tap on a choice makes room', { max: 2 }, [{}, {}, {}], [0, 1, 0, 2], [0, 1, 1]],
    [
      'a sub-group has one choice',
      { max: 3 },
      [{ mgroup: 'milk' }, { mgroup: 'milk' }, {}],
      [0, 2, 1],
      [0, 1, 1],
    ],
    [
      'a full group does not swap inside a sub-group',
      { max: 2 },
      [{ mgroup: 'milk' }, { mgroup: 'milk' }, {}],
      [0, 2, 1],
      [1, 0, 1],
    ],
    ['a repeating group counts units', { max: 3, repeat: true }, [{}, {}], [0, 0, 1, 1], [2, 1]],
    ['a repeating group of one lets go again', { max: 1, repeat: true }, [{ min: 0 }], [0, 0], [0]],
    ['an included modifier grows to its own limit', { max: 3 }, [{ baseQty: 1, max: 2 }], [0, 0], [2]],
    ['a group without room takes no taps', { max: 0 }, [{}], [0], [0]],
    ['another choice replaces what a group of one includes', { max: 1 }, [{ baseQty: 1 }, {}], [1], [0, 1]],
    ['which is back at the next tap on it', { max: 1 }, [{ baseQty: 1, max: 2 }, {}], [1, 0], [1, 0]],
    ['or once the other choice is taken out', { max: 1 }, [{ baseQty: 1 }, {}], [1, 1], [1, 0]],
  ])('%s', (_name, group, modifiers, taps, expected) => {
    const dialog = open(modifiers, group);
    taps.forEach((at) => dialog.tap(at));
    expect(dialog.quantities()).toEqual(expected);
  });

  it('charges only what is not included, and writes the choices into the line', () => {
    const dialog = open([{ baseQty: 1, max: 3, price: 5 }, { price: 0.7 }], { max: 4 });
    [0, 0, 1].forEach((at) => dialog.tap(at));
    expect(dialog.builder.getTotal()).toBe(10.7);
    dialog.manager.addOrderItem(dialog.builder.build());
    expect(dialog.manager.order!.total).toBe(20.7);
    // Opened again, the line shows what was chosen.
    const again = new ModifierBuilder(dialog.manager.store, dialog.line);
    expect(again.getMGroupQTY(again.items[0], dialog.toppings)).toBe(4);
  });

  it('keeps a modifier and its absence apart', () => {
    const dialog = open([{ name: 'Onion', absentId: 301, max: 2, min: 0 }, { name: 'No onion' }], {
      max: 2,
      repeat: true,
    });
    expect(dialog.quantities()).toEqual([0, 1]);
    dialog.tap(0);
    expect(dialog.quantities()).toEqual([1, 0]);
    dialog.minus(0);
    expect(dialog.quantities()).toEqual([0, 1]);
    // "None of it" stays in the line for the kitchen.
    const [group] = OrderItem.getMainItem(dialog.builder.build())!.mgroups!;
    expect(group.items.map(({ name, quantity }) => [name, quantity])).toEqual([
      ['Onion', 0],
      ['No onion', 1],
    ]);
  });

  it.each([
    ['leaves out all of what is included, and brings it back, where a choice says so', 301, [3, 2, 0, 0, 2]],
    ['leaves out none of it elsewhere', undefined, [3, 2, 2, 2, 3]],
  ])('%s', (_name, absentId, expected) => {
    const dialog = open([{ baseQty: 2, min: 0, max: 3, absentId }, { name: 'None of it' }], { max: 3 });
    const steps = [dialog.tap, dialog.minus, dialog.minus, dialog.minus, dialog.tap];
    expect(steps.map((step) => (step(0), dialog.quantities()[0]))).toEqual(expected);
  });

  it('takes nothing away below the minimum, or without one', () => {
    const dialog = open([{ min: 1 }, {}], { max: 5, repeat: true });
    [0, 0, 1].forEach((at) => dialog.tap(at));
    [0, 0, 0, 1].forEach((at) => dialog.minus(at));
    expect(dialog.quantities()).toEqual([1, 1]);
  });

  it('is complete when every required group is', () => {
    const dialog = open([{}, {}], { min: 2, max: 3 });
    expect(dialog.service.isCompleted([dialog.item], dialog.builder)).toBe(false);
    [0, 1].forEach((at) => dialog.tap(at));
    expect(dialog.service.isCompleted([dialog.item], dialog.builder)).toBe(true);
  });

  it('is not complete with more than the menu still allows, beside what comes with the dish', () => {
    const dialog = open([{ baseQty: 1, min: 0, max: 2 }, {}, {}], { min: 0, max: 3 });
    [1, 2, 0].forEach((at) => dialog.tap(at));
    const isComplete = () => [
      dialog.service.isCompleted([dialog.item], dialog.builder),
      dialog.service.isMGroupCompleted(dialog.builder, dialog.item, dialog.toppings),
    ];
    expect([dialog.quantities(), isComplete()]).toEqual([
      [2, 1, 1],
      [true, true],
    ]);
    dialog.toppings.max = 2;
    expect(isComplete()).toEqual([false, false]);
  });

  it.each([
    [1, 1, 'select-items {"count":1}'],
    [0, 99, 'optional {}'],
    [0, 3, 'chooseAtMost {"max":3}'],
    [2, 99, 'chooseUp {"min":2}'],
    [1, 3, 'chooseTo {"min":1,"max":3}'],
    [3, 2, ''],
    [0, 0, ''],
    [undefined, 2, ''],
  ])('says how many to choose from %s to %s', (min, max, text) => {
    const group = Object.assign(new ItemGroup(), { min, max });
    expect(TestBed.inject(ModifierService).getSelectRules(group)).toBe(text);
  });

  it('sorts modifiers by sub-group, the others last', () => {
    const items = Data.toDataArray(Item, [
      { id: 1, mgroup: 's1' },
      { id: 2 },
      { id: 3, mgroup: 's2' },
      { id: 4, mgroup: 's1' },
    ]);
    const { keyValArr, classifyItemMap } = TestBed.inject(ModifierService).classify(items, 'mgroup');
    expect(keyValArr).toEqual(['s1', 's2']);
    expect(classifyItemMap.map((list) => list.map(({ id }) => id))).toEqual([[1, 4], [3], [2]]);
  });
});
