import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import type { CurrentOrder } from '../../../core/context/current-order';
import { OrderContext } from '../../../core/context/order-context';
import { Places } from '../../../core/context/places';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import type { Order } from '../../../model/order/order';
import type { Store } from '../../../model/store/store';
import { CartGuard } from './cart.guard';
import { MenuPageWay } from './menu-page-way';

describe('the address of a cart', () => {
  const open = vi.fn();
  let context: OrderContext;
  let places: Places;

  /** The guest is at that menu, whose order is the one in work. */
  function visit(storeId: number, mode: string, dishes: number): void {
    context.enter(storeId, mode);
    const { current } = places.book;
    const order = { cartId: `${storeId} ${mode}`, orderitems: dishes ? [{ quantity: dishes }] : [] } as Order;
    context.currentOrder = { getOrder: () => order } as CurrentOrder;
    places.book.beginCart(current!, order.cartId);
    current!.cart = order;
  }

  const enter = (storeId: number, spot?: string) => {
    open.mockClear();
    const url = `/order/store/${storeId}/cart`;
    const route = { params: { storeId: `${storeId}` }, queryParams: { spot } } as never;
    const isAllowed = TestBed.inject(CartGuard).canActivate(route, { url } as never);
    const [menu] = open.mock.lastCall ?? [];
    const actions = TestBed.inject(DeepLinkService).orderActions.length;
    return [isAllowed, menu && `${menu.storeId} ${menu.mode}`, actions];
  };

  it.each<[string, Parameters<typeof visit>, number, isReturn: boolean, unknown[]]>([
    ['shows the cart that is being filled', [414, 'takeaway', 1], 414, false, [true, undefined, 0]],
    ['shows an empty one where no other waits', [414, 'takeaway', 0], 414, false, [true, undefined, 0]],
    [
      "brings its store's cart back after a look elsewhere",
      [414, 'takeaway', 0],
      407,
      true,
      [false, '407 takeaway', 1],
    ],
    ['does so beside the cart of another store', [414, 'takeaway', 1], 407, true, [false, '407 takeaway', 1]],
    [
      'does so on a step back after a look at another mode',
      [407, 'dinein', 0],
      407,
      true,
      [false, '407 takeaway', 1],
    ],
    [
      'is that of the menu in view for a tap on its bag',
      [407, 'dinein', 0],
      407,
      false,
      [true, undefined, 0],
    ],
    [
      "leaves the way to the tab's last page where nothing is known",
      [414, 'takeaway', 1],
      500,
      true,
      [false, 'undefined undefined', 0],
    ],
  ])('%s', (_, place, storeId, isReturn, outcome) => {
    startCore({ groupId: 1, brandId: 10 }, [{ provide: MenuPageWay, useValue: { open } }]);
    [context, places] = [TestBed.inject(OrderContext), TestBed.inject(Places)];
    Object.assign(places, { way: isReturn ? 'back' : 'link' });
    visit(407, 'takeaway', 2);
    visit(...place);
    expect(enter(storeId)).toEqual(outcome);
  });

  it('is still that of the table after a round that was ordered there, also when dishes wait elsewhere', () => {
    startCore({ groupId: 1, brandId: 10 }, [{ provide: MenuPageWay, useValue: { open } }]);
    [context, places] = [TestBed.inject(OrderContext), TestBed.inject(Places)];
    visit(407, 'dinein', 2);
    places.arrive({ storeId: 407, mode: 'byod', spot: 'A3' });
    visit(407, 'byod', 0);
    Object.assign(places, { way: 'back' });
    expect(enter(407, 'A3')).toEqual([true, undefined, 0]);
  });

  it('leads through the menu where another one was being entered', () => {
    startCore({ groupId: 1, brandId: 10 }, [{ provide: MenuPageWay, useValue: { open } }]);
    [context, places] = [TestBed.inject(OrderContext), TestBed.inject(Places)];
    visit(407, 'delivery', 2);
    context.enter(407, 'takeaway');
    places.book.leave();
    expect(enter(407)).toEqual([false, '407 delivery', 1]);
  });

  it.each<[string, Partial<OrderContext>]>([
    ["another store's home", { storeId: null }],
    ['the payment of an order from another store', { storeId: 101, store: { id: 101 } as Store }],
  ])('leads through the menu after %s has put its own in the place of it', (_, other) => {
    startCore({ groupId: 1, brandId: 10 }, [{ provide: MenuPageWay, useValue: { open } }]);
    [context, places] = [TestBed.inject(OrderContext), TestBed.inject(Places)];
    visit(407, 'takeaway', 2);
    Object.assign(context, other);
    expect(enter(407)).toEqual([false, '407 takeaway', 1]);
  });
});
