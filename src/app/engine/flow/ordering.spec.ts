import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { startServices } from '../../../testing/enter-store';
import { onDeviceIn } from '../../../testing/time-zone';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { StorageService } from '../../core/storage/storage.service';
import type { Json } from '../../model/data';
import type { Item } from '../../model/items/item';
import type { OrderItem } from '../../model/items/order-item';
import { BaseCartService } from '../cart/base-cart.service';
import { CartService } from '../cart/cart.service';
import { ModifierBuilder } from '../order/modifier-builder';
import { ModifierService } from '../order/modifier.service';
import { OrderManager } from '../order/order-manager';
import { OrderContextManager } from '../store-entry/order-context-manager';
import { OrderFlowManager } from './order-flow-manager';

const HOUR = 3_600_000;
const item = (id: number, name: string, price = 0, more: Json = {}) => ({
  id,
  backendId: `P${id}`,
  name,
  price,
  published: true,
  inventory: -1,
  groupIds: [],
  mgroupIds: [],
  ...more,
});
const group = (id: number, items: Json[], rules: Json = {}) => ({
  id,
  name: `G${id}`,
  min: 1,
  max: 1,
  ...rules,
  items,
});
const category = (id: number, name: string, groupId: number) => ({
  id,
  name,
  groupIds: [groupId],
  published: true,
});
const period = (code: string, from: number, to: number) => ({
  code,
  name: code,
  startTime: `${from}:00`,
  endTime: `${to - 1}:59`,
  start: from * HOUR,
  end: to * HOUR - 60_000,
  modes: ['all'],
});
const store = (id: number, menu: Json & { groups: Json[] }) => {
  const periods = [period('L', 11, 15), period('D', 15, 21)];
  return {
    id,
    name: `Kitchen ${id}`,
    brandId: 10,
    brand: { id: 10, features: [], openings: { ph1: [] } },
    country: 'SG',
    currency: 'SGD',
    timezone: 'GMT+8',
    modes: ['takeaway', 'dinein'],
    openings: {
      weekdays: [0, 1, 2, 3, 4, 5, 6].map((weekday) => ({
        weekday,
        startTime: '11:00',
        endTime: '21:00',
        type: 'open',
      })),
    },
    periods,
    pos: { requireSpot: false, inputSpot: true, basePrep: 10, prepScale: 1 },
    menu: {
      periods,
      priceRules: [
        { id: 1, level: 2 },
        { id: 2, level: 3, priority: 1, users: ['member'] },
      ],
      taxRules: [{ name: 'GST', priority: 1, itemType: 'all', rate1: 0.09, alias1: 'GST', inclusive: true }],
      ...menu,
    },
  };
};

const marina = () =>
  store(101, {
    settings: { quickAlacarte: true, inventory: 'server' },
    categories: [
      category(1, 'Rice', 10),
      category(2, 'Sets', 20),
      category(3, 'Drinks', 30),
      category(4, 'Lunch', 40),
    ],
    groups: [
      group(10, [
        item(100, 'Katsu curry', 13.9, { mgroupIds: [50, 51] }),
        item(101, 'Gyudon', 15.5, { price1: 15.5, price2: 13.9, price3: 12.9 }),
      ]),
      group(20, [item(200, 'Teriyaki set', 16.9, { groupIds: [60, 61] })]),
      group(30, [
        item(300, 'Latte', 4.5, { parentId: 300 }),
        item(301, 'Large latte', 5.5, { parentId: 300 }),
      ]),
      group(40, [item(400, 'Roast chicken', 14.9, { periods: ['L'] })]),
      group(50, [item(500, 'Mild'), item(501, 'Fiery')]),
      group(51, [item(510, 'Egg', 1.5), item(511, 'Avocado', 2)], { min: 0, max: 3, optional: true }),
      group(60, [item(600, 'Chicken'), item(601, 'Salmon', 2.5)]),
      group(61, [item(610, 'Edamame'), item(611, 'Omelette'), item(612, 'Seaweed')], { min: 2, max: 2 }),
    ],
  });

/** Its salads are sold by weight. */
const orchard = () =>
  store(102, {
    settings: { itemCountType: 'weighting', inventory: 'server' },
    categories: [category(1, 'Salads', 10)],
    groups: [
      group(10, [item(101, 'Gyudon', 16), item(110, 'Salad', 9, { groupIds: [70] })]),
      group(70, [item(700, 'Greens', 0, { weighting: 150 }), item(701, 'Salmon', 4, { weighting: 100 })], {
        minItemWeighting: 200,
        maxItemWeighting: 300,
      }),
    ],
  });

describe('Ordering', () => {
  let http: HttpTestingController;
  let orderManager: OrderManager;
  let orderContext: OrderContext;
  let cart: BaseCartService;

  const startApp = () => {
    http = startServices();
    orderManager = TestBed.inject(OrderManager);
    orderContext = TestBed.inject(OrderContext);
    cart = TestBed.inject(BaseCartService);
  };

  /** The app starts anew, with what it has stored; the storage answers when it has written everything. */
  const restart = async () => {
    await TestBed.inject(StorageService).getStorageKeys();
    TestBed.resetTestingModule();
    startApp();
  };

  /** What the order page does for a store. */
  const enter = async (answer: ReturnType<typeof store>, mode = 'takeaway') => {
    const manager = TestBed.inject(OrderContextManager);
    await new Promise<void>((done) => orderContext.restore(() => done()));
    orderContext.clear();
    orderContext.enter(answer.id, mode);
    TestBed.inject(DirectoryContext).state ??= { asap: true };
    const loaded = firstValueFrom(manager.getMenuWithSession(answer.id, mode));
    http.expectOne(({ url }) => url.includes(`/menu/store/${answer.id}.json`)).flush({ data: answer });
    http
      .expectOne(({ url }) => url.endsWith('/menu/session.json'))
      .flush({
        data: {
          expire: Date.now() + 2 * HOUR,
          sessionId: 'S1',
          member: { id: 'D1', guest: true, method: 'device' },
          behavior: {},
          addresses: [],
          passes: [],
        },
      });
    const [entered] = await loaded;
    TestBed.inject(AppContext).store = entered;
    orderManager.createOrder(entered, mode);
    orderContext.checkRestoreOrder();
    manager.recalculateAavailableCategories();
    return entered;
  };

  const offered = () =>
    (orderContext.availableCategories ?? []).map(({ name, groups }) => [
      name,
      ...groups[0].parentItems!.map(({ price }) => price),
    ]);
  const lines = () =>
    orderManager.order!.orderitems.map((line) => [line.items[0].name, line.quantity, line.total]);
  const names = (invalid: OrderItem[]) => invalid.map((line) => line.items[0].name);
  const find = (id: number) => orderContext.menu!.imap![id];

  /** A builder for the item, in which the guest has tapped on these choices. */
  const compose = (id: number, choices: [groupId: number, itemId: number][]) => {
    const { c, ig, i } = orderManager.reverseLookupItem(id)!;
    const builder = cart.createOrderItemBuilderByMainItem(orderContext.store!, c, ig, i);
    for (const [groupId, itemId] of choices) {
      cart.add(builder, find(itemId), orderContext.menu!.gmap![groupId]);
    }
    return builder;
  };
  const addCurry = () => {
    const line = compose(100, []).build()!;
    const modifiers = new ModifierBuilder(orderContext.store!, line);
    const [curry] = modifiers.items as [Item];
    const choose = (groupId: number, id: number) =>
      TestBed.inject(ModifierService).itemClicked(
        modifiers,
        curry,
        orderContext.menu!.gmap![groupId],
        find(id),
      );
    choose(50, 500);
    choose(50, 501);
    choose(51, 510);
    choose(51, 511);
    orderManager.addOrderItem(modifiers.build());
  };

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-10T04:30Z') }); // a Tuesday, 12:30 in the store
    vi.spyOn(console, 'log').mockReturnValue();
    vi.spyOn(console, 'warn').mockReturnValue(); // of the line that is left out
    startApp();
  });
  afterEach(() => vi.useRealTimers());

  it('goes from the menu to the right sum, and finds the cart again after a restart', async () => {
    await enter(marina());
    expect(offered()).toEqual([
      ['Rice', 13.9, 13.9],
      ['Sets', 16.9],
      ['Drinks', 4.5],
      ['Lunch', 14.9],
    ]);

    addCurry();
    const set = compose(200, [
      [60, 601],
      [61, 610],
    ]);
    expect(cart.isAllCompletedByOiBuilder(set)).toBe(false);
    cart.add(set, find(612), orderContext.menu!.gmap![61]);
    cart.add(set, find(611), orderContext.menu!.gmap![61]); // the group is full
    expect(cart.isAllCompletedByOiBuilder(set)).toBe(true);
    orderManager.addOrderItem(set.build(2)!);
    orderManager.addSingleItemById('P301');
    orderManager.addSingleItemById(400);
    const all = [
      ['Katsu curry', 1, 17.4],
      ['Teriyaki set', 2, 19.4],
      ['Large latte', 1, 5.5],
      ['Roast chicken', 1, 14.9],
    ];
    expect(lines()).toEqual(all);
    expect(orderManager.order).toMatchObject({ total: 76.6, tax: 0, grandTotal: 76.6 });
    expect(orderManager.order!.taxes).toMatchObject([{ name: 'GST', amount: 6.32 }]);

    await restart();
    await enter(marina());
    expect(lines()).toEqual(all);
    expect(orderManager.order!.orderitems[0].items.map(({ name }) => name)).toEqual([
      'Katsu curry',
      'Fiery',
      'Egg',
      'Avocado',
    ]);

    await restart();
    const smaller = marina();
    smaller.menu.groups = smaller.menu.groups.filter(({ id }) => id !== 61);
    await enter(smaller);
    expect(lines()).toEqual(all);
    expect(orderManager.order!.orderitems[1].changes).toEqual({ lost: ['Edamame', 'Seaweed'] });
  });

  it('says which lines no longer fit another time or store', async () => {
    await enter(marina());
    orderManager.addSingleItemById(101);
    orderManager.addSingleItemById(400);

    const evening = { scheduleDate: '2026-03-10', scheduleTime: { startTime: '18:00' }, asap: false };
    const directoryContext = TestBed.inject(DirectoryContext);
    directoryContext.tempState = evening;
    const open = vi
      .spyOn(TestBed.inject(DialogService), 'openComponent')
      .mockReturnValue({ afterClosed: () => of({ action: 'yes' }) } as never);
    const userSelectTime = directoryContext.getUnixTime(evening);
    TestBed.inject(OrderFlowManager).handleAfterChangeTime({ userSelectTime }, { dialogComponent: class {} });
    expect(names((open.mock.calls[0][1] as { orderItems: OrderItem[] }).orderItems)).toEqual([
      'Roast chicken',
    ]);
    expect(lines()).toEqual([['Gyudon', 1, 13.9]]);
    expect(offered().map(([name]) => name)).toEqual(['Rice', 'Sets', 'Drinks']);

    orderManager.addSingleItemById(300);
    const other = firstValueFrom(
      TestBed.inject(OrderContextManager).getMenuWithoutChangeAnyContext(102, 'takeaway'),
    );
    http.expectOne(({ url }) => url.includes('/menu/store/102.json')).flush({ data: orchard() });
    const check = TestBed.inject(CartService).checkAvailabilityOrderItemOnCart(
      userSelectTime,
      null,
      await other,
    );
    expect(names(check.invalidOrderItems)).toEqual(['Latte']);
    expect(lines()).toHaveLength(2);
  });

  it('lets the guest fill a salad by its weight', async () => {
    await enter(orchard());
    const salad = compose(110, [[70, 700]]);
    expect(cart.isAllCompletedByOiBuilder(salad)).toBe(false);
    const bowl = orderContext.menu!.gmap![70];
    cart.add(salad, find(701), bowl);
    expect(cart.isAllCompletedByOiBuilder(salad)).toBe(true);
    expect(salad.isWeightValidForNextAdd(bowl, find(701), 1)).toBe(false);
    orderManager.addOrderItem(salad.build()!);
    expect(lines()).toEqual([['Salad', 1, 13]]);
  });

  const all = ['Rice', 'Sets', 'Drinks', 'Lunch'];
  it.each([
    ['is still closed', 'America/New_York', '2026-03-10T02:59Z', []],
    ['opens where the guest still has yesterday', 'America/New_York', '2026-03-10T03:00Z', all],
    ['opens hours before the guest’s clocks go back', 'America/New_York', '2026-11-01T03:00Z', all],
    ['has no lunch any more', 'Pacific/Auckland', '2026-03-10T07:00Z', all.slice(0, 3)],
  ])('goes by the clock of the store, which %s', async (_case, zone, now, expected) => {
    vi.setSystemTime(Date.parse(now));
    await onDeviceIn(zone, async () => {
      await enter(marina());
      expect(offered().map(([name]) => name)).toEqual(expected);
    });
  });
});
