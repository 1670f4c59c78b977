import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import { DirectoryContext } from '../../../core/context/directory-context';
import { OrderContext } from '../../../core/context/order-context';
import { WaitingCarts } from '../../../core/context/waiting-carts';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { OrderManager } from '../../../engine/order/order-manager';
import type { Order } from '../../../model/order/order';
import { CartGuard } from './cart.guard';
import { MenuPageWay } from './menu-page-way';

describe('the address of a cart', () => {
  const open = vi.fn();

  /** The guest has left dishes at the takeaway menu of 407, and is at that other one now. */
  function start(storeId: number, mode: string, dishes: number): void {
    const manager = { order: {}, isEmpty: () => !dishes };
    startCore({ groupId: 1, brandId: 10 }, [
      { provide: OrderManager, useValue: manager },
      { provide: MenuPageWay, useValue: { open } },
    ]);
    const directory = TestBed.inject(DirectoryContext);
    const order = { storeId: 407, type: 'takeaway', cartId: 'left', orderitems: [{ quantity: 2 }] };
    TestBed.inject(WaitingCarts).leave({ order: order as unknown as Order, saved: Date.now() });
    directory.state = { asap: true, storeId: 407, mode: 'takeaway', totalCart: 2, saved: Date.now() };
    directory.followMenu(mode, null, storeId);
    directory.state.totalCart = dishes;
    Object.assign(TestBed.inject(OrderContext), { storeId, store: { id: storeId }, mode });
  }

  const enter = (storeId: number) => {
    open.mockClear();
    const url = `/order/store/${storeId}/cart`;
    const isAllowed = TestBed.inject(CartGuard).canActivate(
      { params: { storeId: `${storeId}` } } as never,
      {
        url,
      } as never,
    );
    const [menu] = open.mock.lastCall ?? [];
    return [
      isAllowed,
      menu && `${menu.storeId} ${menu.mode}`,
      TestBed.inject(DeepLinkService).orderActions.length,
    ];
  };

  it.each<[string, Parameters<typeof start>, number, unknown[]]>([
    ['shows the cart that is being filled', [414, 'takeaway', 1], 414, [true, undefined, 0]],
    ['shows an empty one where no other waits', [414, 'takeaway', 0], 414, [true, undefined, 0]],
    [
      "brings its store's cart back after a look elsewhere",
      [414, 'takeaway', 0],
      407,
      [false, '407 takeaway', 1],
    ],
    ['does so beside the cart of another store', [414, 'takeaway', 1], 407, [false, '407 takeaway', 1]],
    ['does so after a look at another mode', [407, 'dinein', 0], 407, [false, '407 takeaway', 1]],
    [
      "leaves the way to the tab's last page where nothing is known",
      [414, 'takeaway', 1],
      500,
      [false, 'undefined undefined', 0],
    ],
  ])('%s', (_, place, storeId, outcome) => {
    start(...place);
    expect(enter(storeId)).toEqual(outcome);
  });

  it('leaves a menu alone that is on its way back with its cart', () => {
    start(414, 'takeaway', 0);
    const [context, directory] = [TestBed.inject(OrderContext), TestBed.inject(DirectoryContext)];
    directory.followMenu('takeaway', null, 407);
    directory.state!.totalCart = 0;
    Object.assign(context, { storeId: 407, store: null });
    expect(enter(407)).toEqual([false, '407 takeaway', 1]);
    expect(context.place).toMatchObject({ storeId: 407, mode: 'takeaway' });
  });
});
