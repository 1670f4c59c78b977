import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { startServices } from '../../../testing/enter-store';
import { makeStore, menuOf } from '../../../testing/make-store';
import { DialogService } from '../../core/dialog/dialog.service';
import { CartService } from '../../engine/cart/cart.service';
import { OrderManager } from '../../engine/order/order-manager';
import { Data, type Json } from '../../model/data';
import { Order } from '../../model/order/order';
import { Court } from '../../model/store/court';
import { LineActions } from './line-actions';
import { StallMenus } from './stall-menus';

const setMenu = (item: Json = {}) =>
  menuOf([{ id: 100, price: 10, groupIds: [20], serviceChargeable: true, ...item }], {
    categories: [{ id: 1, name: 'Sets', groupIds: [10], published: true, departmentId: 8 }],
    groups: [{ id: 20, items: [{ id: 200, price: 2 }] }],
    serviceCharge: 10,
  });

const packedMenu = () => {
  const menu = Object.assign(setMenu({ packing: 1 }), {
    settings: { packageCode: 'BAG' },
    unlocks: [{ id: 2, name: 'Packages', groupIds: [30], type: 'unlock', published: true }],
  });
  (menu['groups'] as Json[]).push({ id: 30, items: [{ id: 300, backendId: 'BAG', price: 0.5 }] });
  return menu;
};

/** A set of stall 1 for 12.00, after a reload at stall 2. */
function reload(menu = setMenu()) {
  const http = startServices();
  const orders = TestBed.inject(OrderManager);
  const cart = TestBed.inject(CartService);
  const court = Data.toData(Court, { id: 5, stores: [{ id: 1, currency: 'SGD' }, { id: 2 }] });
  const stall = makeStore(menu, { id: 1 });
  orders.createSwitchCourtOrder(court, stall, 'takeaway');
  const { c, ig, i } = stall.menu!.rimap![100];
  const builder = cart.createOrderItemBuilderByMainItem(stall, c, ig, i);
  builder.setItem(i.groups[0], i.groups[0].items[0], 1);
  orders.addOrderItem(builder.build()!);
  const saved = JSON.parse(JSON.stringify(Order.toOrderData(orders.order!))) as Json;

  orders.clear();
  orders.createSwitchCourtOrder(court, makeStore(menuOf([]), { id: 2 }), 'takeaway');
  orders.reconstructOrder(saved);
  const dialogs = TestBed.inject(DialogService);
  const request = () => http.expectOne(({ url }) => url.includes('menu/store/1.json'));
  return {
    orders,
    cart,
    court,
    stall,
    request,
    line: orders.findOm(1)!.order!.orderitems[0],
    actions: TestBed.runInInjectionContext(() => new LineActions(() => false)),
    answer: (menu: Json) => request().flush({ data: { id: 1, currency: 'SGD', menu } }),
    aux: vi.spyOn(dialogs, 'openAux').mockReturnValue(),
    alert: vi.spyOn(dialogs, 'showAlert').mockReturnValue(undefined),
    busy: vi.spyOn(dialogs, 'superloading').mockReturnValue(),
  };
}

describe('a line of another stall, after a reload', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout'] }));
  afterEach(() => vi.useRealTimers());

  it('is added to and removed in its own stall, and posted as before', () => {
    const { orders, cart, line } = reload();
    cart.addHandle(line);
    expect(orders.order!.subs!.map(({ total }) => total)).toEqual([0, 24]);
    expect(Order.toOrderData(orders.order!)).toMatchObject({
      subs: [{}, { orderitems: [{ departmentId: 8 }, { departmentId: 8 }] }],
    });
    orders.switchManager(2);
    cart.minusHandle(line);
    expect(orders.order).toMatchObject({ total: 12, subs: [{}, { orderitems: [{ quantity: 1 }] }] });
  });

  it('gets its charges back when the guest enters its stall', () => {
    const { orders, court, stall } = reload();
    orders.createSwitchCourtOrder(court, stall, 'takeaway');
    expect(orders.order).toMatchObject({ total: 12, serviceCharge: 1 });
  });

  it('brings its stall’s menu, and with it as many packages as it needs, before it grows or goes', () => {
    const packed = packedMenu();
    const { actions, line, answer, orders } = reload(packed);
    const stall = () =>
      orders.findOm(1)!.order!.orderitems.map(({ items, quantity }) => [items[0].id, quantity]);
    expect(stall()).toEqual([
      [100, 1],
      [300, 1],
    ]);
    actions.addExistingOrderItem(line);
    answer(packed);
    vi.advanceTimersByTime(300);
    expect(stall()).toEqual([
      [100, 1],
      [100, 1],
      [300, 2],
    ]);
    orders
      .findOm(1)!
      .order!.orderitems.slice(0, 2)
      .forEach((each) => actions.removeIconClick(each));
    expect(stall().filter(([, quantity]) => quantity)).toEqual([]);
  });

  it('goes with its packages when its stall has closed, though no more of it are added', () => {
    const { actions, line, request, alert, orders } = reload(packedMenu());
    for (const [change, alerts, total] of [
      [() => actions.addIconClick(line), 1, 12.5],
      [() => actions.removeIconClick(line), 1, 0],
    ] as const) {
      change();
      request().flush({}, { status: 404, statusText: 'Closed' });
      expect([alert.mock.calls.length, orders.order!.total]).toEqual([alerts, total]);
    }
  });

  it('has the price of now as soon as the cart is looked at', () => {
    const { answer, orders } = reload();
    TestBed.runInInjectionContext(() => new StallMenus()).fetchMissing();
    answer(setMenu({ price: 11 }));
    expect(orders.order!.total).toBe(13);
  });

  it('is edited with its own menu, which is asked for once and again after a failure', () => {
    const { actions, line, request, answer, aux, alert, busy } = reload();
    actions.oiEditHandle(line);
    actions.oiEditHandle(line);
    request().flush({}, { status: 503, statusText: 'Busy' });
    expect(alert).toHaveBeenCalledOnce();
    expect(busy).toHaveBeenLastCalledWith(false);

    actions.oiEditHandle(line);
    answer(setMenu({ price1: 9 }));
    expect(aux).toHaveBeenCalledOnce();
    expect(aux.mock.calls[0][1]).toMatchObject({
      mainItemGroup: { id: 10 },
      mainItem: { price: 9, groups: [{ id: 20 }] },
      editOi: { total: 11 },
    });
  });

  it('is not edited when its stall no longer has it', () => {
    const { actions, line, answer, aux, alert, orders } = reload();
    actions.oiEditHandle(line);
    answer(setMenu({ id: 101 }));
    expect(alert).toHaveBeenCalledWith('', expect.stringContaining('item-not-available'));
    expect([aux.mock.calls, orders.order!.total]).toEqual([[], 12]);
  });

  it('opens no dialog for a guest who has gone on meanwhile', () => {
    const { actions, line, answer, aux } = reload();
    actions.oiEditHandle(line);
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/elsewhere');
    answer(setMenu());
    expect(aux).not.toHaveBeenCalled();
  });
});
