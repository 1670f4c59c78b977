import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { TimeService } from '../../core/config/time.service';
import { endPost, findPost, isOrdered, placePost, readPosts } from '../../core/storage/posts';
import type { Order } from '../../model/order/order';
import { OpenPosts } from './open-posts';

/** A cart with one of each of these dishes. */
const cart = (cartId: string, ...dishes: number[]) =>
  ({ cartId, storeId: 1, orderitems: dishes.map((id) => ({ quantity: 1, items: [{ id }] })) }) as Order;
const contentOf = ({ orderitems }: Order) => JSON.stringify(orderitems);

let openPosts: OpenPosts;

function post(order: Order): string {
  const uuid = openPosts.uuidFor(contentOf(order), order.cartId);
  openPosts.begin(uuid, contentOf(order), order);
  return uuid;
}

beforeEach(() => {
  localStorage.clear();
  startCore();
  openPosts = TestBed.inject(OpenPosts);
});

describe('after a post of dish 1 from cart A, the guest is asked', () => {
  const placed = () => placePost({ id: 9, uuid: readPosts()[0].uuid });
  const lookedUp = () => openPosts.noteAnswer(readPosts(), cart('A'), false);
  const wentOnWith = (cartId: string) => () => openPosts.noteAnswer(readPosts(), cart(cartId), true);

  it.each<[string, (() => void)[], Order, boolean]>([
    ['before anything else when the answer was lost', [], cart('A', 2), true],
    ['also over another cart', [], cart('B', 2), true],
    ['before the same cart goes out with one more dish', [placed], cart('A', 1, 2), true],
    ['not when the dish has gone from it', [placed], cart('A', 2), false],
    ['not over a new cart once it is placed', [placed], cart('B', 1, 2), false],
    ['again after a look at the order history', [lookedUp], cart('A', 1, 2), true],
    ['again after it, with yet another dish', [lookedUp], cart('A', 1, 2, 3), true],
    ['not after it when the dish has gone', [lookedUp], cart('A', 2), false],
    ['not again once they have gone on', [wentOnWith('A')], cart('A', 1, 3), false],
    ['not then either when it turns out to be placed', [wentOnWith('A'), placed], cart('A', 1, 2), false],
    ['not over a third cart', [wentOnWith('B')], cart('C', 1, 2), false],
    ['but over its own cart', [wentOnWith('B')], cart('A', 1, 2), true],
  ])('%s', (_, events, order, isAsked) => {
    post(cart('A', 1));
    for (const happen of events) happen();
    expect(openPosts.whatMayRepeat(order, contentOf(order))).toHaveLength(isAsked ? 1 : 0);
  });
});

it('a cart holds what it has posted, and nothing beyond it, until that is placed or given up', () => {
  const isHeld = () => [cart('A', 1), cart('A', 1, 2), cart('B', 1)].map((order) => openPosts.holds(order));
  expect(isHeld()).toEqual([false, false, false]);
  const uuid = post(cart('A', 1));
  expect(isHeld()).toEqual([true, false, false]);
  endPost(uuid);
  expect(isHeld()).toEqual([false, false, false]);
});

it('the larger of two copies of a cart, paid last, ends it, and is no matter of a new one', () => {
  const [small, large] = [cart('A', 1), cart('A', 1, 2)];
  const [first, last] = [post(small), post(large)];
  placePost({ id: 1, uuid: first });
  expect([isOrdered(small), isOrdered(large)]).toEqual([true, false]);
  expect(openPosts.uuidFor(contentOf(large), 'B')).not.toBe(last);
  const asked = ['A', 'B'].map((id) => openPosts.whatMayRepeat(cart(id, 1, 3), '').map(({ uuid }) => uuid));
  expect(asked).toEqual([[last, first], []]);
  placePost({ id: 2, uuid: last });
  expect(isOrdered(large)).toBe(true);
});

it('a refusal in one tab brings back no cart that another has ordered meanwhile', () => {
  const order = cart('A', 1);
  const uuid = post(order);
  const takeBack = openPosts.begin(uuid, contentOf(order), order);
  placePost({ id: 1, uuid });
  takeBack();
  expect(isOrdered(order)).toBe(true);
});

it('the latest of two tries counts, also once a clock that went an hour ahead is set right', () => {
  const order = cart('A', 1);
  const now = Date.now();
  const clock = vi.spyOn(TestBed.inject(TimeService), 'getTime');
  const [first, last] = [now, now + 61 * 60_000].map((time) => {
    clock.mockReturnValue(time);
    return post(order);
  });
  clock.mockReturnValue(now + 60_000);
  expect(first).not.toBe(last);
  expect(post(order)).toBe(last);
});

it.each([
  ['a page that was open before it was paid', -1, 10, true],
  ['a page that was opened afterwards', 1, 10, false],
  ['a page that was open before, two hours later', -1, 120, false],
])('the order of a top-up answers %s (%i, %i): %s', (_, opened, minutes, isSame) => {
  const uuid = openPosts.uuidFor('top-up');
  openPosts.begin(uuid, 'top-up');
  placePost({ uuid });
  expect(findPost({ uuid })?.isPlaced, 'before it is paid').toBeUndefined();
  placePost({ uuid, paid: true });
  const { sold = 0 } = findPost({ uuid })!;
  vi.spyOn(TestBed.inject(TimeService), 'getTime').mockReturnValue(sold + minutes * 60_000);
  expect(openPosts.uuidFor('top-up', undefined, sold + opened) === uuid).toBe(isSame);
});
