import { progressOf, type Clock } from '../server/api/order-progress';
import type { Order } from '../server/api/order-record';
import { expect, test } from './shop';

test("the demo's orders move with their clock", () => {
  const curbside = { pickupMethod: 'curbside' };
  const cases: [seconds: number, order: object, expected: Record<string, unknown>, clock?: Clock][] = [
    [11, {}, { status: 'paid', ended: false }],
    // In cash, at the counter
    [11, { paid: false }, { status: 'received' }],
    [36, {}, { status: 'ready' }],
    [60, {}, { status: 'completed', ended: true }],
    [24, { type: 'delivery' }, { status: 'received', deliveryStatus: 'picked', driver: {} }],
    [600, curbside, { status: 'ready', pickupStatus: 'pending' }],
    [624, curbside, { status: 'completed', pickupStatus: 'picked' }, { checkedIn: 600_000 }],
    [600, { type: 'byod', paid: false }, { status: 'received' }],
    [600, { pickup: 3_600_000 }, { status: 'scheduled' }],
  ];
  for (const [seconds, fields, expected, clock = { start: 0 }] of cases) {
    const order = { type: 'takeaway', paid: true, ...fields } as Order;
    expect(progressOf(order, clock, 1000 * seconds), JSON.stringify(fields)).toMatchObject(expected);
  }
});

test("past orders are the member's alone, and a copy is in nobody's history", async ({ request }) => {
  const ids = async (query: string, sid = 'demo') => {
    const answer = await request.get(`/api/v1/menu/history.json?${query}`, { headers: { sid } });
    return ((await answer.json()) as { data: Order[] }).data.map(({ id }) => id);
  };
  const copy = await (await request.post('/api/demo/orders.json', { data: { like: 6010 } })).json();
  expect(copy.data.subs).toMatchObject([{ storeId: 201 }, { storeId: 202 }]);

  expect(await ids('storeId=600&status=failed,pending')).toEqual(expect.arrayContaining([6012, 6013]));
  expect(await ids('courtId=50')).toContain(6010);
  expect(await ids('courtId=50')).not.toContain(copy.data.id);
  expect(await ids('brandId=10&deviceId=another', '')).toEqual([]);
});
