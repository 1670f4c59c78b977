import { Component, OnInit } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { DialogService } from '../../../core/dialog/dialog.service';
import { CartService } from '../../../engine/cart/cart.service';
import { InventoryManager } from '../../../engine/menu/inventory-manager';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { Json } from '../../../model/data';
import { OrderItem } from '../../../model/items/order-item';
import { BaseComboPage } from './base-combo-page';

@Component({ selector: 'app-set-page', template: '' })
class SetPage extends BaseComboPage implements OnInit {
  /** Where the guest was led instead of the cart. */
  readonly led: string[] = [];

  override ngOnInit(): void {
    this.initData();
    if (this.editOi) this.totalQty.set(this.editOi.quantity);
  }

  override scrollTo(index?: number): void {
    this.led.push(`section ${index}`);
  }

  override showModifier(): void {
    this.led.push('modifiers');
  }

  /** "Steak/Rare" also chooses a modifier, "Egg:Hi" writes a message. */
  choose(...choices: string[]): this {
    for (const choice of choices) {
      const [, name, sign, detail] = /^(\w+)([/:]?)(.*)/.exec(choice)!;
      const group = this.groups.find(({ items }) => items.some((item) => item.name === name));
      const item = group?.items.find((each) => each.name === name) ?? this.mainItem;
      if (sign === ':') item.custom = { message: [detail] };
      if (group) this.mgitemClick(group, item);
      if (sign === '/') this.chooseModifier(detail);
    }
    return this;
  }

  chooseModifier(name: string): this {
    const builder = new ModifierBuilder(this.store, this.line()!);
    const unit = builder.items.at(-1)!;
    const group = unit.mgroups![0];
    builder.clearForItem(unit, group);
    builder.setMod(
      unit,
      group,
      group.items.find((each) => each.name === name)!,
      1,
    );
    builder.build();
    return this;
  }

  add(quantity = this.totalQty()): this {
    this.totalQty.set(quantity);
    this.addToCartClicked();
    return this;
  }
}

const named = (first: number, ...items: (string | Json)[]) =>
  items.map((item, at) => ({ id: first + at, ...(typeof item === 'string' ? { name: item } : item) }));

const groups: Json[] = [
  {
    id: 20,
    min: 2,
    max: 4,
    repeat: true,
    minItemWeighting: 6,
    maxItemWeighting: 6,
    items: named(
      21,
      { name: 'Egg', price: 1, weighting: 1 },
      { name: 'Greens', weighting: 2 },
      { name: 'Steak', mgroupIds: [30] },
      { name: 'Plaque', messageLimit: 1 },
      { name: 'Crab', inventory: 0 },
    ),
  },
  { id: 30, items: named(31, 'Rare', 'Done', { name: 'Glazed', price: 2 }) },
  { id: 40, defaultId: 41, items: named(41, 'Tea', 'Juice') },
  { id: 50, min: 0, optional: true, items: named(51, 'Pudding') },
  { id: 60, users: ['member'], items: named(61, 'Gift') },
];

function start(item: Json = { groupIds: [20, 40, 50] }, menu: Json = {}, ownGroups = groups) {
  const { store, orderManager } = enterStore([{ name: 'Set', price: 10, ...item }], {
    groups: structuredClone(ownGroups),
    ...menu,
  });
  const { c, ig, i } = store.menu!.rimap![100];
  const show = (input: Json = {}) =>
    showDialog(SetPage, { category: c, mainItemGroup: ig, mainItem: i, ...input });
  const lines = () => orderManager.order!.orderitems;
  const cart = () =>
    lines().map((line) => `${line.quantity}× ${contentOf(line)}${line.note ? ` (${line.note})` : ''}`);
  return { store, orderManager, show, open: (input?: Json) => show(input).dialog, lines, cart };
}

const contentOf = (line: OrderItem) =>
  OrderItem.getFlattenItems(line, true)
    .map(({ name, quantity }) => (quantity > 1 ? `${quantity} ${name}` : name))
    .join(', ');

const merging = { config: { groupCombo: true } };

describe('a set that is not finished', () => {
  it.each([
    ['nothing chosen', {}, [], 'section 0'],
    ['a sold-out dish', {}, ['Egg', 'Crab', 'Tea'], 'section 0'],
    ['no drink', {}, ['Egg', 'Egg', 'Egg'], 'section 1'],
    ['a modifier missing', {}, ['Steak', 'Egg', 'Tea'], 'modifiers'],
    [
      'all places taken, but too light',
      { settings: { itemCountType: 'weighting' } },
      ['Egg', 'Egg', 'Egg', 'Greens', 'Tea', 'Pudding'],
      'section 0',
    ],
  ])('is not added with %s', (_, menu, choices, where) => {
    const { show, cart } = start(undefined, menu);
    const { dialog, answers } = show();
    expect(dialog.choose(...choices).add().led).toEqual([where]);
    expect([cart(), answers]).toEqual([[], []]);
  });

  it('asks for the modifiers also when one dish fills its group', () => {
    const { open } = start({ groupIds: [20], mgroupIds: [30] });
    expect(open().choose('Egg', 'Egg', 'Egg').add().led).toEqual(['modifiers']);
  });
});

it('takes off a dish that has run out since it was chosen, and not on again', () => {
  const dialog = start().open().choose('Pudding');
  TestBed.inject(InventoryManager).inventory = { 51: 0 };
  TestBed.inject(CartService).soldoutCacheMap = {};
  const chosen = () => contentOf(dialog.line()!);
  expect([chosen(), dialog.choose('Pudding') && chosen(), dialog.choose('Pudding') && chosen()]).toEqual([
    'Set, Pudding',
    'Set',
    'Set',
  ]);
});

describe('a finished set', () => {
  it('becomes a line for each unit, once, and leaves the menu as it was', () => {
    const { store, show, cart, lines } = start();
    const before = JSON.stringify(store.menu!.groups);
    const callbackAfterAddToCart = vi.fn();
    const { dialog, answers } = show({ isRecommend: true, opt: { callbackAfterAddToCart } });
    dialog.getRemark('hot');
    dialog.choose('Steak/Rare', 'Egg', 'Tea', 'Juice').add(2).add(2);
    expect(cart()).toEqual(Array(2).fill('1× Set, Steak, Rare, Egg, Juice (hot)'));
    expect(lines()[1]).toMatchObject({ combo: true, recommended: true, total: 11 });
    expect(answers).toEqual([{}]);
    expect(callbackAfterAddToCart).toHaveBeenCalledOnce();
    expect(store.menu!.imap![100].note).toBeUndefined();
    expect(JSON.stringify(store.menu!.groups).replaceAll('"modifiable":true', '"modifiable":false')).toBe(
      before,
    );
  });

  it.each([
    ['the same in another order', ['Egg', 'Steak/Rare'], ['Steak/Rare', 'Egg'], [3]],
    ['the same dish twice', ['Steak/Rare', 'Steak/Rare'], ['Steak/Rare', 'Steak/Rare'], [3]],
    ['another quantity', ['Egg', 'Greens'], ['Egg', 'Egg', 'Egg', 'Greens'], [1, 2]],
    ['modifiers on other dishes', ['Steak/Rare', 'Egg'], ['Steak/Done', 'Egg'], [1, 2]],
    ['another message', ['Plaque:Ann', 'Egg'], ['Plaque:Bob', 'Egg'], [1, 2]],
  ])('where sets merge: %s', (_, first, second, quantities) => {
    const { open, lines } = start(undefined, merging);
    open()
      .choose(...first, 'Tea')
      .add();
    open()
      .choose(...second, 'Tea')
      .add(2);
    expect(lines().map(({ quantity }) => quantity)).toEqual(quantities);
  });

  it('is not added in part when the points are too few, and can be tried again', () => {
    const { show, cart, orderManager } = start({ groupIds: [40], points: 60 });
    orderManager.order!.usablePoints = 100;
    const { dialog, answers } = show();
    expect(() => dialog.choose('Tea').add(2)).toThrow();
    expect([cart(), answers]).toEqual([[], []]);
    orderManager.order!.usablePoints = 200;
    dialog.choose('Juice').add(1);
    expect(cart()).toEqual(['1× Set, Juice']);
  });

  it('spends no more points than there are on sets that share a line, nor by an edit', () => {
    const { open, cart, lines, orderManager } = start({ groupIds: [40], points: 60 }, merging);
    orderManager.order!.usablePoints = 130;
    expect(() => open().choose('Tea').add(3)).toThrow();
    open().choose('Tea').add(1);
    expect(() => open({ editOi: lines()[0] }).choose('Juice').add(3)).toThrow();
    expect(cart()).toEqual(['1× Set, Tea']);
    open({ editOi: lines()[0] }).choose('Juice').add(2);
    expect(cart()).toEqual(['2× Set, Juice']);
  });
});

describe('an edit', () => {
  it.each([
    ['merging, another drink', merging, 'Juice', ['2× Set, Steak, Rare, Egg, Juice (hot)']],
    ['merging, another modifier', merging, 'Done', ['2× Set, Steak, Done, Egg, Tea (hot)']],
    ['not merging', {}, 'Juice', Array(2).fill('1× Set, Steak, Rare, Egg, Juice (hot)')],
  ])('of two sets, %s', (_, menu, change, expected) => {
    const { open, cart, lines } = start(undefined, menu);
    open().choose('Steak/Rare', 'Egg', 'Tea').add();
    const editOi = Object.assign(lines()[0], { quantity: 2, note: 'hot', discountId: 7 });
    const dialog = open({ editOi });
    (change === 'Done' ? dialog.chooseModifier(change) : dialog.choose(change)).add();
    expect(cart()).toEqual(expected);
    expect(lines().every(({ discountId }) => discountId === 7)).toBe(true);
  });

  it.each([1, 2, 3])(
    'of two merged sets costs what the dialog shows for %i with a dearer modifier',
    (units) => {
      const { open, lines, orderManager } = start(undefined, merging);
      open().choose('Steak/Rare', 'Egg', 'Tea').add(2);
      open({ editOi: lines()[0] }).chooseModifier('Glazed').add(units);
      expect(orderManager.order!.total).toBe(13 * units);
    },
  );

  it('keeps every choice beside a group that is for members only, and marks the one left out', () => {
    const { open, cart, lines } = start({ groupIds: [60, 40, 50] }, { settings: { preselectItem: true } });
    open().choose('Juice').add();
    const dialog = open({ editOi: lines()[0] });
    expect(dialog.orderItemBuilder.noNeedConfirm).toEqual({ 50: true });
    expect(dialog.isCompleted()).toBe(true);
    dialog.add();
    expect(cart()).toEqual(['1× Set, Juice']);
  });

  it.each([
    ['without modifiers', {}, [], '3× Set'],
    ['with modifiers', { mgroupIds: [30] }, ['Set/Rare'], '3× Set, Rare'],
  ])('of an item without groups and %s replaces its line', (_, item, choices, expected) => {
    const { open, cart, lines } = start(item);
    open()
      .choose(...choices)
      .add();
    open({ editOi: lines()[0] }).add(3);
    expect(cart()).toEqual([expected]);
  });
});

it.each([
  ['an item without groups', { groupIds: [60] }, [], 'Set'],
  ['a set', { groupIds: [40] }, ['Tea'], 'Set, Tea'],
])('%s has a line for each remark', (_, item, choices, content) => {
  const { open, cart } = start(item, merging);
  for (const remark of ['', 'hot', '', 'hot']) {
    const page = open().choose(...choices);
    page.getRemark(remark);
    page.add();
  }
  expect(cart()).toEqual([`2× ${content}`, `2× ${content} (hot)`]);
});

const four = { min: 4, max: 4, items: named(21, { name: 'A', max: 2 }, { name: 'B', max: 2 }) };
it.each([
  ['as many items as places', { min: 2, max: 2, items: named(21, 'A', 'B') }, 'Set, A, B'],
  ['one item to repeat', { min: 3, max: 3, repeat: true, items: named(21, 'A') }, 'Set, 3 A'],
  ['a default that is picked already', { defaultId: 21, items: named(21, 'A') }, 'Set, A'],
  [
    'a default to repeat',
    { min: 2, max: 3, repeat: true, defaultId: 22, items: named(21, 'A', 'B') },
    'Set, 2 B',
  ],
  ['items up to their own limits', { ...four, repeat: true }, 'Set, 2 A, 2 B'],
  ['items up to their own limits, without repeating', four, 'Set, 2 A, 2 B'],
  ['an optional item', { optional: true, items: named(21, 'A') }, 'Set'],
  ['a sold-out item', { items: named(21, { name: 'A', inventory: 0 }) }, 'Set'],
])('opens with a group of %s', (_, group, expected) => {
  const settings = { autoPickup: true, preselectItem: true };
  const { open } = start({ groupIds: [20] }, { settings }, [{ id: 20, ...group }]);
  expect(contentOf(open().line()!)).toBe(expected);
});

it.each([
  ['that is sold out', {}, { inventory: 0 }, 'A, B'],
  ['that is too light', { itemCountType: 'weighting' }, { weighting: 1 }, 'A, B'],
  ['that fills its group', {}, {}, ''],
])('leaves a group to the guest when it has an item %s', (_, settings, item, offered) => {
  const group = { id: 20, min: 2, max: 2, minItemWeighting: 4, maxItemWeighting: 4 };
  const items = named(21, { name: 'A', weighting: 1 }, { name: 'B', weighting: 3, ...item });
  const { open } = start({ groupIds: [20] }, { settings: { autoPickup: true, ...settings } }, [
    { ...group, items },
  ]);
  const shown = open().displayGroups.flatMap((each) => each.items.map(({ name }) => name));
  expect(shown.join(', ')).toBe(offered);
});

describe('the quantity', () => {
  const limits = { config: { checkItemMin: true, checkItemMax: true } };
  it.each([
    ['free', {}, {}, {}, [1, 6, 1]],
    ['between least and most', { min: 2, max: 4 }, limits, {}, [2, 4, 2]],
    ['without a least of its own', {}, { config: { checkItemMin: true } }, {}, [1, 6, 1]],
    ['within the stock', { inventory: 3 }, {}, {}, [1, 3, 1]],
    ['fixed', {}, {}, { opt: { canModifyQty: false, maxQty: 4 } }, [4, 4, 4]],
    [
      'beside an edited line of 2, between least and most',
      { min: 2, max: 4 },
      limits,
      { edits: 2 },
      [2, 4, 2],
    ],
    ['beside an edited line of 2, within the stock', { inventory: 3 }, {}, { edits: 2 }, [2, 3, 1]],
    ['within what a discount unlocks', { min: 2 }, limits, { opt: { unlockItemMode: true } }, [1, 3, 1]],
  ])('starts, rises and falls: %s', (_, item, menu, input, expected) => {
    const { open, lines } = start(item, menu);
    TestBed.inject(CartService).unlockItemsMaxAmount = 3;
    vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
    vi.spyOn(TestBed.inject(DialogService), 'showToast').mockReturnValue();
    const { edits, ...given } = input as Json;
    if (edits) open().add(Number(edits));
    const page = open({ ...given, editOi: lines()[0] });
    const { mainItem, isUnlockItem } = page;
    const press = (action: 'add' | 'minus', isEnabled: () => boolean) => {
      for (let count = 0; count < 5; count++) if (isEnabled()) page.changeTotalQty(action, isUnlockItem);
      return page.totalQty();
    };
    expect([
      page.totalQty(),
      press('add', () => page.canAddItems(mainItem, isUnlockItem)),
      press('minus', () => page.canMinusItem(mainItem, isUnlockItem)),
    ]).toEqual(expected);
  });
});
