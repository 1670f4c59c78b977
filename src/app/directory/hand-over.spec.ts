import { Location } from '@angular/common';
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { settle } from '../../testing/core';
import { enterStore } from '../../testing/enter-store';
import { menuOf } from '../../testing/make-store';
import { DirectoryContext } from '../core/context/directory-context';
import { OrderContext } from '../core/context/order-context';
import { Places } from '../core/context/places';
import { DialogService } from '../core/dialog/dialog.service';
import { DeepLinkService } from '../core/platform/deep-link.service';
import { RoutingService } from '../core/routing/routing.service';
import { CateringService } from '../engine/choices/catering.service';
import type { Json } from '../model/data';
import type { Order } from '../model/order/order';
import type { DirectoryState } from '../model/store/directory-state';
import type { Store } from '../model/store/store';
import { DirectoryService } from './directory.service';

const dishes = [{ price: 5 }, { price: 7 }];
const dropped = { mode: null, confirmedMode: null, confirmedStore: null, storeId: null };

function start(choice: DirectoryState, context: Json = {}, menu: Json = {}) {
  const entered = enterStore(dishes, menu, 'takeaway', context);
  const directory = TestBed.inject(DirectoryContext);
  directory.state = { asap: true, mode: 'takeaway', storeId: 900 };
  directory.tempState = { asap: true, ...choice };
  const routing = TestBed.inject(RoutingService);
  const navigate = vi.spyOn(routing, 'navigate').mockReturnValue();
  const answer = (action: string) =>
    vi
      .spyOn(TestBed.inject(DialogService), 'openComponent')
      .mockReturnValue({ close: () => undefined, afterClosed: () => of({ action }) });
  return { ...entered, directory, routing, navigate, answer, service: TestBed.inject(DirectoryService) };
}

/** The directory lies over the menu of a catering order. */
function openCatering(directory: DirectoryContext): void {
  vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue(
    '/order/store/900/mode/catering(modal:directory)',
  );
  directory.state = { asap: true, mode: 'catering', storeId: 900 };
}

/** The place has a dish. */
function fill({ previousOrder }: OrderContext, place = TestBed.inject(Places).book.current!): void {
  place.cart = { ...previousOrder, orderitems: [{ quantity: 1 }] } as Order;
}

describe('the hand-over to the menu', () => {
  it.each([
    ['the choice', { storeId: 7, mode: 'dinein' }, '/order/store/7/mode/dinein'],
    ['delivery from the store of the page, without a choice', {}, '/order/store/3/mode/delivery'],
    [
      'no other page than a menu',
      { storeId: '7/cart?a=', mode: '../x' },
      '/order/store/7%2Fcart%3Fa%3D/mode/..%2Fx',
    ],
  ])('opens %s', async (_, choice, path) => {
    const { service, navigate, directory } = start(choice, { store: { id: 3 } });
    directory.fromHomeType = 'brand';
    void service.confirmAndNavigateToStartOrder(false, { spot: 'A1' });
    await settle();
    expect(navigate.mock.calls).toEqual([
      [path, { queryParams: { back: true, ...dropped, spot: 'A1', brandId: 2 } }],
    ]);
  });

  it.each([
    [undefined, null, true],
    [undefined, false, false],
    [{ noReplaceUrl: true }, true, false],
  ])(
    'in a food court, with input %o and override %s, replaces the entry: %s',
    async (input, override, replaceUrl) => {
      const { service, navigate, directory, routing } = start(
        { storeId: 7, mode: 'takeaway' },
        { courtId: 50 },
      );
      vi.spyOn(routing, 'getAuxInput').mockReturnValue(input);
      directory.replaceUrlNavToOrderPage = override;
      void service.confirmAndNavigateToStartOrder();
      await settle();
      expect(navigate.mock.calls[0][1]).toEqual({ queryParams: { courtId: 50, back: true }, replaceUrl });
    },
  );

  it('puts a waiting item back once, not at every change of store', () => {
    const { service, directory } = start({ storeId: 7, mode: 'takeaway' });
    const links = TestBed.inject(DeepLinkService);
    directory.tempPendingAction = [{ id: 1, action: 'addItem', params: {}, auto: true, target: 'orderPage' }];
    void service.confirmAndNavigateToStartOrder();
    expect(links.orderActions).toHaveLength(1);
    links.orderActions = [];
    void service.confirmAndNavigateToStartOrder();
    expect(links.orderActions).toEqual([]);
  });

  it('has a pre-kiosk menu load again in the chosen mode, at its own address', async () => {
    const { service, navigate, orderContext } = start({ storeId: 900, mode: 'dinein' });
    vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue(
      '/order/store/900/mode/prekiosk(modal:popup/store)',
    );
    orderContext.setInitMode('prekiosk');
    void service.confirmAndNavigateToStartOrder();
    await settle();
    expect(orderContext).toMatchObject({ mode: 'dinein', prekioskSelectMode: 'dinein', modeChanged: true });
    expect(navigate.mock.calls[0][0]).toBe('/order/store/900/mode/prekiosk');
  });

  it.each([
    ['another store', { storeId: 7 }, { selectTime: true }],
    ['the store whose menu is open', {}, {}],
    ['another time there', { asap: false, scheduleDate: '2030-01-01' }, { selectTime: true }],
  ])('of a guest who picks %s asks for the time there: %j', async (_, choice, query) => {
    const config = { popupTimeSelectModalAfterSelectStore: true, advanceTakeawayDays: 3 };
    const { service, navigate } = start({ mode: 'takeaway', storeId: 900, ...choice }, {}, { config });
    vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue('/order/store/900/mode/takeaway(modal:popup)');
    void service.confirmAndNavigateToStartOrder();
    await settle();
    expect(navigate.mock.calls).toEqual([
      [expect.any(String), { queryParams: { back: true, ...dropped, ...query } }],
    ]);
  });

  it.each([
    ['over its menu', '/order/store/900/mode/prekiosk', {}, { storeId: 900 }, true],
    ["for another store's menu", '/order/store/900/mode/prekiosk', {}, { storeId: 7 }, false],
    ['from a home page, with its dishes in the bag', '/home/brand/2', { dishes: 1 }, { storeId: 900 }, true],
    ['from a home page, with an empty bag', '/home/brand/2', {}, { storeId: 900 }, false],
    ['at another stall of its food court', '/home/court/50', { dishes: 1 }, { storeId: 7 }, true, 50],
  ])('of a guest at a kiosk, %s', async (_, address, bag, choice, stays, courtId = undefined) => {
    const { service, navigate, orderContext } = start({ mode: 'takeaway', ...choice }, { courtId });
    vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue(`${address}(modal:directory)`);
    orderContext.enter(900, 'prekiosk');
    if ('dishes' in bag) fill(orderContext);
    await service.confirmAndNavigateToStartOrder();
    await settle();
    const mode = stays ? 'prekiosk' : 'takeaway';
    expect(navigate.mock.calls[0][0]).toBe(`/order/store/${choice.storeId}/mode/${mode}`);
  });

  it('of a guest who picks the mode at a kiosk anew keeps the dishes that were for another one', async () => {
    const { service, directory, orderContext } = start({ storeId: 900, mode: 'dinein' });
    vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue('/order/store/900/mode/prekiosk(modal:popup)');
    orderContext.enter(900, 'prekiosk');
    fill(orderContext);
    await service.confirmAndNavigateToStartOrder(true);
    expect([directory.totalCart, directory.state?.mode]).toEqual([1, 'dinein']);
  });

  it("leaves the ordering to the host's browser where there is one", async () => {
    const { service, navigate, routing } = start({ storeId: 7 });
    const host = vi.spyOn(routing, 'canOpenSdkBrowser').mockReturnValue(true);
    void service.confirmAndNavigateToStartOrder();
    await settle();
    expect(host.mock.calls[0][0]).toMatchObject({
      storeId: 7,
      appendUrl: 'confirmedMode=false&confirmedStore=false',
    });
    expect(navigate).not.toHaveBeenCalled();
  });

  it('takes a catering order to the choice of its time, with its address', async () => {
    const { service, navigate, directory, routing } = start({
      mode: 'delivery',
      deliveryAddress: { id: 4 } as never,
    });
    const modal = vi.spyOn(routing, 'navigateModal').mockReturnValue();
    openCatering(directory);
    void service.confirmAndNavigateToStartOrder();
    await settle();
    const catering = TestBed.inject(CateringService);
    expect([catering.getDistributeMethod(), catering.getDeliveryAddressId()]).toEqual(['delivery', 4]);
    expect([directory.state?.mode, modal.mock.calls[0][0]]).toEqual(['catering', 'directory/time-selection']);
    expect(navigate).not.toHaveBeenCalled();
    expect(service.hasCateringCompleted()).toBe(false);
    directory.changeState({ scheduleDate: '2030-01-01' });
    expect(service.hasCateringCompleted()).toBe(true);
    directory.forgetAddress(4);
    expect(service.hasCateringCompleted()).toBe(false);
  });

  it('picks a catering order up at the chosen store at once, and no order of another menu', async () => {
    const store = { id: 704, name: 'Tampines' } as Store;
    const { service, directory, routing } = start({ mode: 'takeaway', storeId: 704, store });
    const catering = TestBed.inject(CateringService);
    vi.spyOn(routing, 'navigateModal').mockReturnValue();
    openCatering(directory);
    void service.confirmAndNavigateToStartOrder();
    expect(catering.pickupStore).toMatchObject(store);
    TestBed.inject(Places).arrive({ storeId: 701, mode: 'catering' });
    expect(catering.hasPlace()).toBe(false);
  });

  it('opens the queue without choosing the store', async () => {
    const { service, navigate, directory } = start({});
    await service.selectStore({ id: 7 } as Store, 'queue');
    expect(navigate).toHaveBeenCalledWith('/queue/store/7', { queryParams: { brandId: 2, back: true } });
    expect(directory.tempState.storeId).toBeUndefined();
  });
});

describe('the cart on the way to another store', () => {
  it.each([
    ['lacks a dish, and the guest lets it go', 'yes', [100], true],
    ['lacks a dish, and the guest stays', 'no', [100, 101], false],
    ["can't be asked", null, [100, 101], true],
  ])('that %s', async (_, action, itemIds, goesOn) => {
    const { service, navigate, orderManager, orderContext, answer } = start({ storeId: 7, mode: 'takeaway' });
    [100, 101].forEach((id) => orderManager.addSingleItemById(id));
    const copy = vi.spyOn(orderContext, 'copyOrderDataToContextId');
    answer(action ?? 'no');
    const done = service.checkAvailabilityOrderItemOnCart(7, 'takeaway');
    const request = TestBed.inject(HttpTestingController).expectOne(({ url }) =>
      url.includes('/menu/store/7.json'),
    );
    if (action) request.flush({ data: { id: 7, menu: menuOf(dishes.slice(0, 1)) } });
    else request.flush('', { status: 500, statusText: 'Down' });
    await done;
    await settle();
    expect(orderManager.getOrder()?.orderitems.map(({ items }) => items[0].id)).toEqual(itemIds);
    expect([copy.mock.calls, navigate.mock.calls.length]).toEqual(goesOn ? [[[7, 'takeaway']], 1] : [[], 0]);
  });

  it('stays where it is when the guest has gone back while it was checked', async () => {
    const { service, navigate, orderManager } = start({ storeId: 7, mode: 'takeaway' });
    orderManager.addSingleItemById(100);
    const page = vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue('/home(modal:directory/stores)');
    const done = service.checkAvailabilityOrderItemOnCart(7, 'takeaway');
    page.mockReturnValue('/home');
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.includes('/menu/store/7.json'))
      .flush({ data: { id: 7, menu: menuOf(dishes) } });
    expect(await done).toBe(false);
    await settle();
    expect(navigate).not.toHaveBeenCalled();
  });

  it.each<[string, DirectoryState, Json, Json, boolean, dishes?: number]>([
    ['for another mode of its store', { storeId: 900, mode: 'dinein' }, {}, {}, true],
    ['but not without a dish', { storeId: 900, mode: 'dinein' }, {}, {}, false, 0],
    ['but not where another one waits', { storeId: 900, mode: 'delivery' }, {}, {}, false],
    ['but not from a table', { storeId: 900, mode: 'dinein' }, { spot: 'A1' }, {}, false],
    ['but not to another store', { storeId: 7, mode: 'takeaway' }, {}, {}, false],
    [
      'from a menu that came first',
      { storeId: 7, mode: 'takeaway' },
      { confirmedMode: false, confirmedStore: false },
      { brand: { id: 2, orderModeSelection: 'onCheckOut' } },
      true,
    ],
  ])('comes along %s', async (_, choice, place, context, expected, dishes = 1) => {
    const { service, orderManager, orderContext } = start(choice, context);
    const copy = vi.spyOn(orderContext, 'copyOrderDataToContextId');
    const { book } = TestBed.inject(Places);
    fill(orderContext, book.arrive({ storeId: 900, mode: 'delivery' }, 'link'));
    orderContext.stay();
    if (dishes) orderManager.addSingleItemById(100);
    Object.assign(orderContext, { confirmedMode: true, confirmedStore: true, ...place });
    const done = service.confirmAndNavigateToStartOrder();
    TestBed.inject(HttpTestingController)
      .match(({ url }) => url.includes(`/menu/store/${choice.storeId}.json`))
      .forEach((request) => request.flush({ data: { id: choice.storeId, menu: menuOf([{ price: 5 }]) } }));
    expect(await done).toBe(true);
    expect(copy.mock.calls).toEqual(expected ? [[choice.storeId, choice.mode]] : []);
  });
});
