import type { Order } from './order';
import { restOf } from './units';

/** How many of each dish, which has number 1, and what was chosen with it. */
const order = (...lines: [quantity: number, ...choices: number[]][]) =>
  ({
    orderitems: lines.map(([quantity, ...choices]) => ({
      quantity,
      items: [1, ...choices].map((id) => ({ id, quantity: 1 })),
    })),
  }) as unknown as Order;

it.each([
  ['the same dish with other choices was added first', order([1, 8], [1, 9]), order([1, 9]), order([1, 8])],
  ['more of one was added', order([3, 9], [1, 8]), order([1, 8], [1, 9]), order([2, 9])],
  ['the backend leaves the choices out', order([1, 9], [2, 8]), order([2]), order([1, 8])],
  ['only the choices have changed', order([1, 8]), order([1, 9]), order()],
])('what an order leaves in the cart, when %s', (_case, cart, ordered, left) => {
  expect(restOf(cart, ordered).orderitems).toMatchObject(left.orderitems);
  expect(restOf(cart, ordered).orderitems).toHaveLength(left.orderitems.length);
});
