import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { makeStore, menuOf } from '../../../testing/make-store';
import { SettingManager } from '../../core/config/setting-manager';
import { DialogService } from '../../core/dialog/dialog.service';
import type { Json } from '../../model/data';
import type { Item, ItemGroup } from '../../model/items/item';
import { OrderItem } from '../../model/items/order-item';
import type { Store } from '../../model/store/store';
import { InventoryManager } from '../menu/inventory-manager';
import { InventoryService } from '../menu/inventory.service';
import { MenuManager } from '../menu/menu-manager';
import { ModifierBuilder } from '../order/modifier-builder';
import { OrderManager } from '../order/order-manager';
import { BaseCartService } from './base-cart.service';

const menu = {
  groups: [
    {
      id: 20,
      name: 'Sides',
      min: 1,
      items: [
        { id: 200, name: 'Fries', price: 2 },
        { id: 201, name: 'Rice', price: 1 },
      ],
    },
    { id: 30, name: 'Sauce', min: 1, items: [{ id: 300, name: 'Mayo', price: 0 }] },
    {
      id: 40,
      name: 'Drinks',
      items: [
        { id: 400, name: 'Tea', price: 1 },
        { id: 401, name: 'Water', max: 2 },
      ],
    },
  ],
};
const items = [
  { name: 'Soup', price: 5, min: 2, max: 3, inventory: 3 },
  { name: 'Menu', price: 9, groupIds: [20], pgroupId: 40 },
  { name: 'Voucher', price: 5, type: 'coupon' },
  { name: 'Burger', price: 7, mgroupIds: [30] },
];

describe('BaseCartService', () => {
  let store: Store;
  let cart: BaseCartService;
  let orders: OrderManager;
  let settings: Json;
  const stockChange = new Subject<never>();
  const dialog = { showToast: vi.fn(), showAlert: vi.fn(), text: (key: string) => key };
  const settingManager = {
    get: (key: string, fallback: unknown) => settings[key] ?? fallback,
    ofStore: () => settingManager,
  };
  const menuManager = {
    getTime: () => 0,
    getAvailableItems: (_store: Store, _category: unknown, group: ItemGroup) =>
      group.items.filter(({ suspended }) => !suspended),
    isAvailableGroup: vi.fn<(...args: unknown[]) => boolean>(() => true),
  };

  const add = (id: number) => {
    const { c, ig, i } = store.menu!.rimap![id];
    if (!i.groups.length) {
      return orders.addSingleItem(c, ig, i, false, false, undefined, true);
    }
    const builder = cart.createOrderItemBuilderByMainItem(store, c, ig, i);
    cart.add(builder, i.groups[0].items[0], i.groups[0]);
    orders.addOrderItem(builder.orderItem!);
    return builder.orderItem!;
  };
  const quantities = () => orders.order!.orderitems.map(({ quantity }) => quantity);

  beforeEach(() => {
    settings = {};
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        { provide: DialogService, useValue: dialog },
        { provide: MenuManager, useValue: menuManager },
        { provide: InventoryService, useValue: { invChange$: stockChange } },
        { provide: SettingManager, useValue: settingManager },
        {
          provide: InventoryManager,
          useValue: {
            getInv: ({ inventory }: Item) => inventory,
            isSoldout: ({ inventory }: Item) => inventory === 0,
          },
        },
      ],
    });
    store = makeStore(menuOf(items, menu));
    cart = TestBed.inject(BaseCartService);
    orders = TestBed.inject(OrderManager);
    orders.createOrder(store, 'byod');
  });

  it.each<[string, Json, number, string[], number[]]>([
    ['a plain line grows', {}, 103, ['add'], [2]],
    ['a set is copied', {}, 101, ['add'], [1, 1]],
    ['a set grows where sets are grouped', { groupCombo: true }, 101, ['add'], [2]],
    ['a coupon is always copied', { groupCombo: true }, 102, ['add'], [1, 1]],
    ['a line shrinks below the minimum of its item', {}, 100, ['remove'], [1]],
    ['where minimums count it goes', { checkItemMin: true }, 100, ['remove'], []],
    ['a line goes as a whole', {}, 100, ['removeAll'], []],
    ['no more than the stock', {}, 100, ['add', 'add'], [3]],
    ['anything else does nothing', {}, 100, ['explode'], [2]],
  ])('%s', (_name, given, itemId, operations, expected) => {
    Object.assign(settings, given);
    const line = add(itemId);
    operations.forEach((operation) => cart.cartOiByOperateType(line, operation));
    expect(quantities()).toEqual(expected);
  });

  it('says why nothing was added', () => {
    const line = add(100);
    store.menu!.imap![100].inventory = -1;
    settings['checkItemMax'] = true;
    cart.addHandle(line);
    cart.addHandle(line);
    expect(dialog.showAlert).toHaveBeenCalledTimes(1);
    expect(quantities()).toEqual([3]);

    OrderItem.getMainItem(line)!.inventory = -1;
    cart.addHandle(line);
    expect(dialog.showToast).toHaveBeenLastCalledWith('byod.pages.base-page.item-max-message', 500, 'top');

    settings['checkItemMax'] = false;
    store.menu!.maxItems = 3;
    cart.addHandle(line);
    expect(dialog.showToast).toHaveBeenLastCalledWith(
      'byod.components.cart.max-order-amount-reached',
      2000,
      'top',
    );
    expect(quantities()).toEqual([3]);
  });

  // Of the soup, with two in the cart for 40 points each. `instead` is that line.
  it.each<[string, Json, number, boolean, object | null]>([
    ['all that the stock has', { inventory: 3 }, 1, false, null],
    ['more than the stock', { inventory: 3 }, 3, false, { reason: 'stock', left: 1 }],
    ['as an edit, more than the stock', { inventory: 3 }, 4, true, { reason: 'stock', left: 3 }],
    ['as they are, the stock gone', { inventory: 1 }, 0, false, { reason: 'stock', left: 0 }],
    ['with variations of their own stock', { inventory: 1, variations: [{}] }, 1, false, null],
    ['up to the most of the dish', { max: 4 }, 2, false, null],
    ['beyond the most of the dish', { max: 4 }, 3, false, { reason: 'dish', left: 2 }],
    ['as an edit, the most of the dish', { max: 4 }, 4, true, null],
    ['without a most of the dish', { max: undefined }, 1, false, { reason: 'dish', left: 0 }],
    ['up to what a table takes', {}, 3, false, null],
    ['beyond what a table takes', {}, 4, false, { reason: 'order', left: 3 }],
    ['as an edit, what a table takes', {}, 5, true, null],
    ['for all points that are left', { points: 35 }, 2, false, null],
    ['for more than the points', { points: 36 }, 2, false, { reason: 'points', left: 1 }],
    ['as an edit, for the points that come free', { points: 75 }, 2, true, null],
    ['for money, with no points to spare', { points: 0, price: 999 }, 3, false, null],
  ])('lets the order take units %s', (_name, item, units, edits, expected) => {
    settings['checkItemMax'] = true;
    store.menu!.maxItems = 5;
    const soup = Object.assign(store.menu!.imap![100], { inventory: -1, max: 0, points: 40 });
    orders.setMemberPoints({ membership: { usablePoints: 150 } });
    const line = add(100);
    const wish = { item: Object.assign(soup, { points: 0 }, item), units, instead: edits ? line : undefined };
    expect(cart.findObstacle(wish)).toEqual(expected);
  });

  it('remembers what is sold out for each item and category until the stock changes', () => {
    const [twelve, one] = [{ id: 12 }, { id: 1 }] as Item[];
    Object.assign(twelve, { inventory: 0 });
    Object.assign(one, { inventory: 5 });
    expect(cart.isSoldout(twelve, { id: 3 } as never)).toBe(true);
    expect(cart.isSoldout(one, { id: 23 } as never)).toBe(false);
    twelve.inventory = 4;
    expect(cart.isSoldout(twelve, { id: 3 } as never)).toBe(true);
    stockChange.next(undefined as never);
    expect(cart.isSoldout(twelve, { id: 3 } as never)).toBe(false);
  });

  it('counts an item as sold out when a modifier that it needs is missing', () => {
    const burger = store.menu!.imap![103];
    menuManager.isAvailableGroup.mockReturnValueOnce(false);
    expect(cart.isSoldout(burger)).toBe(true);
    stockChange.next(undefined as never);
    burger.mgroups![0].items = [];
    expect(cart.isSoldout(burger)).toBe(true);
  });

  it('opens a line for changes on copies of the menu, time after time', () => {
    const { c, ig } = store.menu!.rimap![101];
    const item = store.menu!.imap![101];
    const builder = cart.createOrderItemBuilderByMainItem(store, c, ig, item);
    cart.add(builder, store.menu!.imap![200], store.menu!.gmap![20]);
    const line = builder.build()!;
    store.menu!.imap![201].suspended = true;

    for (let time = 0; time < 2; time++) {
      const again = cart.createOrderItemBuilderByOrderItem(store, line);
      expect(again.getOriginGroups().map(({ id }) => id)).toEqual([10, 20, 40]);
      expect(again.orderItem!.total).toBe(11);
      expect(Object.keys(cart.itemMap)).toEqual(['101', '200', '400', '401']);
    }
    expect(item.groups.map(({ id, items }) => [id, items.length])).toEqual([[20, 2]]);
  });

  it.each<[string, Json, Json, number[], number[], number]>([
    ['one of a group is replaced', { max: 1 }, {}, [0, 1], [0, 1], 2],
    ['and taken out by a second tap', { max: 1 }, {}, [0, 0], [0, 0], 1],
    ['a full group refuses', { max: 2 }, {}, [0, 1, 2], [1, 1, 0], 2],
    ['but lets go', { max: 2 }, {}, [0, 1, 0], [0, 1, 0], 2],
    ['no limit of number', { max: 0 }, {}, [0, 1, 2], [1, 1, 1], 3],
    ['a repeating group takes an item twice', { max: 2, repeat: true }, {}, [0, 0, 0], [2], 2],
    ['but not beyond its own limit', { max: 4, repeat: true }, {}, [3, 3, 3], [0, 0, 0, 2], 2],
    [
      'and more where weights count',
      { max: 2, repeat: true },
      { 'menu.itemCountType': 'weighting' },
      [0, 0, 0],
      [3],
      3,
    ],
  ])('chooses inside a set: %s', (_name, group, given, taps, expected, added) => {
    Object.assign(settings, given);
    const sides = Object.assign(store.menu!.gmap![20], group);
    const choices = [...sides.items, store.menu!.imap![400], store.menu!.imap![401]];
    const { c, ig, i } = store.menu!.rimap![101];
    const builder = cart.createOrderItemBuilderByMainItem(store, c, ig, i);
    const onAdded = vi.fn();
    taps.forEach((at) => cart.add(builder, choices[at], sides, false, onAdded));
    expect(expected.map((_, at) => cart.getQuantity(builder, choices[at], sides))).toEqual(expected);
    expect(onAdded).toHaveBeenCalledTimes(added);
  });

  it('completes a set only with the modifiers that its items need', () => {
    const { c, ig, i } = store.menu!.rimap![103];
    const builder = cart.createOrderItemBuilderByMainItem(store, c, ig, i);
    cart.flatten(c, i);
    expect(cart.isAllCompletedByOiBuilder(builder)).toBe(false);
    const modifiers = new ModifierBuilder(store, builder.orderItem!);
    const sauce = store.menu!.gmap![30];
    modifiers.setMod(modifiers.items[0], sauce, sauce.items[0], 1);
    modifiers.build();
    expect(cart.isAllCompletedByOiBuilder(builder)).toBe(true);
  });
});
