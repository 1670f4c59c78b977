/*
 * Tests the demo backend through its HTTP API: prices, stock, tiers, points, table bills, privacy
 * and the pages and files it serves. Most tests look up dishes by name in a store's menu, build
 * order lines from the ids found, post them and compare the figures or the error code. The backend
 * keeps state between calls, so tests that spend points, stock or a table's bill take a member or
 * a store of their own where another test could get in the way. Within a test the order of the
 * calls matters for the same reason.
 */
import type { APIRequestContext } from '@playwright/test';
import type { Item } from '../server/data/menu-builder';
import type { Store } from '../server/data/stores';
import { expect, ownMember, test } from './shop';
import { hoursFromNow, ownStore } from './staff-steps';

/**
 * Loads the menu once and gives a lookup by name, which finds an item together with its group, as
 * an order line needs both ids. Choices such as a spice level are found in the same way as dishes.
 * An unknown name throws, so a changed menu shows up here and not as a strange price.
 */
async function loadMenu(request: APIRequestContext, storeId = 101) {
  const answer = (await (await request.get(`/api/v1/menu/store/${storeId}.json`)).json()) as { data: Store };
  const { groups } = answer.data.menu;
  return (name: string) => {
    const group = groups.find(({ items }) => items.some((item) => item.name === name));
    const item = group?.items.find((candidate) => candidate.name === name);
    if (!group || !item) throw new Error(`${name} is not on the menu`);
    return { group, item };
  };
}

const cash = { id: 'cash', gateway: 'cash', method: 'cash' };

type Find = Awaited<ReturnType<typeof loadMenu>>;

/**
 * One order line. Its quantity multiplies the whole line, while the item inside stands for one
 * portion along with its choices in mgroups.
 */
function line({ group, item }: ReturnType<Find>, quantity = 1, mgroups: object[] = []) {
  return { quantity, groups: [{ id: group.id, items: [{ id: item.id, quantity: 1, mgroups }] }] };
}

const picked = (groupId: number | undefined, { id }: Item, quantity = 1) => ({
  id: groupId,
  items: [{ id, quantity }],
});

test('the backend prices an order from its own menu', async ({ request }) => {
  const find = await loadMenu(request, 414);
  const curry = find('Chicken Katsu Curry');
  const spice = curry.item.mgroupIds[0];
  const orderitems = [
    line(curry, 2, [picked(spice, find('Mild').item), picked(curry.item.mgroupIds[1], find('Avocado').item)]),
    line(find('Margherita to Share')),
  ];
  const calculate = async (more: object, headers = {}) => {
    // The sums sent along are far too low on purpose: the answer has to come from the menu's
    // prices. The extras are spread last, so a case can replace any field above them.
    const data = { storeId: 414, type: 'takeaway', total: 0.01, grandTotal: 0.01, orderitems, ...more };
    return (await request.post('/api/v1/menu/calculate.json', { data, headers })).json();
  };

  expect(await calculate({})).toMatchObject({ data: { total: 59.8, grandTotal: 59.8 } });
  // Delivery adds 4 to the dishes: 59.80 + 4 = 63.80.
  expect(await calculate({ type: 'delivery' })).toMatchObject({ data: { shipping: 4, grandTotal: 63.8 } });
  expect(await calculate({}, { sid: 'demo' })).toMatchObject({ data: { total: 55.8 } });
  // Ten per cent of 59.80 is 5.98, which leaves 53.82.
  expect(await calculate({ promoCode: 'WELCOME10' })).toMatchObject({
    data: { discount: 5.98, grandTotal: 53.82 },
  });
  // An unknown code doesn't stop the calculation. It takes nothing off and is listed among the
  // codes that failed.
  expect(await calculate({ promoCode: 'GUESS' })).toMatchObject({
    data: { discount: 0, failedPromos: [{ id: 'GUESS' }] },
  });
});

test('codes, cards and deliveries change the sum as the demo says', async ({ request }) => {
  const failed = { status: 'failed', exception: { code: 492, extras: { minDeliveryTotal: 15 } } };
  // Each case holds a store, what is added to an order of one toast, and the part of the answer
  // that matters. BIG50 reports its full worth of 50 though the toast costs less, and the charge
  // stops at 0. The same card earns a discount at store 410 but none at 101.
  const cases: [number, object, Record<string, unknown>][] = [
    [101, { promoCode: 'BIG50' }, { data: { fullDiscount: 50, chargeAmount: 0 } }],
    [101, { promoCode: 'onthehouse', type: 'delivery' }, { data: { shipping: 0, chargeAmount: 0 } }],
    [101, { promoCode: 'EXPIRED' }, { errorCode: '464' }],
    [101, { type: 'delivery' }, { data: { ...failed, courier: { fee: 4 } } }],
    [404, { note: 'broken' }, { errorCode: '500' }],
    [
      410,
      { charge: { token: 'tok_4242_4242_a', calCreditCardCondition: true } },
      { data: { promotions: [{ id: 10 }] } },
    ],
    [
      410,
      { charge: { token: 'tok_4000_3220_a', calCreditCardCondition: true } },
      { data: { discount: 0, maskedCard: { value: '•••• 3220' } } },
    ],
    [101, { charge: { token: 'tok_4242_4242_a', calCreditCardCondition: true } }, { data: { discount: 0 } }],
  ];
  for (const [storeId, more, expected] of cases) {
    const orderitems = [line((await loadMenu(request, storeId))('Kaya Toast'))];
    const data = { storeId, type: 'takeaway', orderitems, ...more };
    const answer = await request.post('/api/v1/menu/calculate.json', { data });
    expect(await answer.json(), JSON.stringify(more)).toMatchObject(expected);
  }
});

test('the stalls of a food court share one voucher and one tip', async ({ request }) => {
  const stall = async (storeId: number, cups: number) => ({
    storeId,
    orderitems: cups ? [line((await loadMenu(request, storeId))('Barley Water'), cups)] : [],
  });
  // The second stall is sent without any lines. It has to be missing from the answer's subs, as
  // the arrays are compared by length too.
  const subs = [await stall(201, 20), await stall(202, 0), await stall(203, 20)];
  const data = { storeId: 201, courtId: 50, type: 'takeaway', promoCode: 'BIG50', tips: 1, subs };
  // Forty cups make 80, that is 40 at each stall. The voucher of 50 is used up in order: 40 at the
  // first stall and the remaining 10 at the last. The tip goes to the first, whose sum is
  // therefore 40 - 40 + 1 = 1.
  expect(await (await request.post('/api/v1/menu/calculate.json', { data })).json()).toMatchObject({
    data: {
      total: 80,
      discount: 50,
      fullDiscount: 50,
      tips: 1,
      promotions: [{ amount: 50 }],
      subs: [
        { storeId: 201, grandTotal: 1 },
        { storeId: 203, discount: 10 },
      ],
    },
  });
  // A stall from outside the court is refused even with nothing ordered there, both when
  // calculating and when ordering.
  const foreign = { ...data, subs: [...subs, await stall(101, 0)] };
  for (const path of ['calculate', 'orders']) {
    const answer = await request.post(`/api/v1/menu/${path}.json`, { data: foreign });
    expect(await answer.json(), path).toMatchObject({ errorCode: 'FOREIGN_STORE' });
  }
});

test('each stall adds its own service charge and tax', async ({ request }) => {
  // At 201 the tax is already in the price: 15 × 9 / 109 = 1.24, reported but not added. At 202,
  // 10% service on 17.60 is 1.76, and 9% tax on 19.36 is 1.74, together 21.10. At 203, 5% service
  // is 0.50 and 2% tax on 10.50 is 0.21. So the tax is taken on the sum with the service charge in
  // it.
  const cases: [number, string, object][] = [
    [201, 'Chicken Satay', { total: 15, service: 0, tax: 0, grandTotal: 15, taxes: [{ amount: 1.24 }] }],
    [202, 'Soup Dumplings', { total: 17.6, service: 1.76, tax: 1.74, grandTotal: 21.1 }],
    [203, 'Durian Puff', { total: 10, service: 0.5, tax: 0.21, grandTotal: 10.71 }],
  ];
  for (const [storeId, dish, figures] of cases) {
    const find = await loadMenu(request, storeId);
    const data = { storeId, type: 'takeaway', orderitems: [line(find(dish), 2)] };
    expect(await (await request.post('/api/v1/menu/calculate.json', { data })).json()).toMatchObject({
      data: figures,
    });
  }
});

test('a page brings the context of its brand, and a link signs in anywhere', async ({ request }) => {
  // The second value is the query that the page's context script is loaded with, or undefined when
  // there is none. The ampersand appears as an entity, because the text is compared as it stands
  // in the HTML.
  const cases: [string, string | undefined][] = [
    ['/order/store/101/mode/takeaway', undefined],
    ['/order/store/2020/mode/takeaway?brandId=10', undefined],
    ['/?brandId=999', undefined],
    ['/crm/brand/20/home', 'brandId=20'],
    ['/home/group/20', 'brandId=20'],
    ['/home/store/2020', 'storeId=2020&#38;brandId=20'],
    ['/home/court/50?brandId=20', 'courtId=50&#38;brandId=20'],
    ['/app/home/brand/41?storeId=999999', 'storeId=999999&#38;brandId=41'],
  ];
  for (const [path, query] of cases)
    expect(/context\.js\?([^"]*)/.exec(await (await request.get(path)).text())?.[1], path).toBe(query);
  // An unknown store in the query doesn't spoil the context: the brand named beside it still
  // counts.
  const unknownStore = await request.get('/api/demo/pages/context.js?storeId=999999&brandId=41');
  expect(await unknownStore.text()).toContain('"brandId":41');
  // The request follows redirects, and the final address shows that the sessionToken of a link has
  // been turned into sid.
  expect((await request.get('/crm/brand/10/home?sessionToken=demo')).url()).toMatch(/home\?sid=demo$/);
  expect((await request.get('/assets/images/20/bag.svg')).ok(), 'the first brand lends its pictures').toBe(
    true,
  );
});

test('the backend refuses what the menu does not offer', async ({ request }) => {
  const find = await loadMenu(request);
  const curry = find('Chicken Katsu Curry');
  const toast = find('Kaya Toast');
  const bowls = await loadMenu(request, 414);
  const rice = bowls('Hainanese Chicken Rice');
  // Builds a choice of several units of one extra. The case with four of them is refused as
  // INCOMPLETE, the same answer as for a curry without its required choices.
  const extraRice = (units: number) => [picked(rice.item.mgroupIds[0], bowls('Extra rice').item, units)];
  // One comes with the burger, and the guest takes another.
  const burgers = await ownStore(request, 330, { items: { Onion: { inventory: 1 } } });
  // The menu is awaited once, before map runs, so the three names go through the same lookup.
  const [burger, ...choices] = ['Your Way Burger', 'Onion', 'Brioche'].map(await loadMenu(request, burgers));
  const moreOnion = choices.map(({ group, item }) => picked(group.id, item));
  // In the last case one onion is in stock. The burger uses it by itself and the extra choice
  // needs a second, so the stock has to be counted over both.
  const cases: [string, object][] = [
    ['UNKNOWN_STORE', { storeId: 7 }],
    ['EMPTY_ORDER', { orderitems: [] }],
    ['BAD_ORDER', { orderitems: 'toast' }],
    ['BAD_QUANTITY', { orderitems: [line(toast, -1)] }],
    ['INCOMPLETE', { orderitems: [line(curry)] }],
    ['UNKNOWN_GROUP', { orderitems: [line(toast, 1, [picked(curry.item.mgroupIds[0], find('Mild').item)])] }],
    ['SOLD_OUT', { orderitems: [line(find('Three-colour Dango'))] }],
    ['SOLD_OUT', { orderitems: [line(find('Oysters on Ice'), 4)] }],
    ['INCOMPLETE', { storeId: 414, orderitems: [line(rice, 1, extraRice(4))] }],
    ['SOLD_OUT', { storeId: burgers, orderitems: [line(burger, 1, moreOnion)] }],
  ];
  for (const [errorCode, order] of cases) {
    // The store comes first and the case after it, so a case can name another store.
    const response = await request.post('/api/v1/menu/order.json', { data: { storeId: 101, ...order } });
    expect(response.ok(), errorCode).toBe(false);
    expect(await response.json()).toMatchObject({ errorCode, message: expect.any(String) });
  }
});

test('an order that is sent twice is cooked once', async ({ request }) => {
  const find = await loadMenu(request);
  const data = {
    storeId: 101,
    uuid: crypto.randomUUID(),
    charge: cash,
    orderitems: [line(find('Kaya Toast'))],
  };
  // The same data goes out twice with the same uuid, and that is what marks the second post as a
  // repeat. A new uuid would be a new order.
  const send = async () => (await (await request.post('/api/v1/menu/order.json', { data })).json()).data.id;
  const id = await send();
  expect(await send()).toBe(id);
  const placed = await (await request.get(`/api/v1/menu/order/${id}.json`)).json();
  expect(placed).toMatchObject({ data: { status: 'received', grandTotal: 4.2 } });
});

test('points lift a member to the tier that they reach', async ({ request }) => {
  const find = await loadMenu(request);
  const headers = { sid: ownMember('demo-unpaid') };
  const tierAfter = async (toasts: number) => {
    const data = { storeId: 101, charge: cash, orderitems: [line(find('Kaya Toast'), toasts)] };
    await request.post('/api/v1/menu/order.json', { data, headers });
    const { membership } = (await (await request.get('/api/v1/crm/member.json', { headers })).json()).data;
    return [membership.tierPoints, membership.tier, membership.memberTierPolicy.tier];
  };
  // A toast costs 4.20 and a whole unit of money earns a point. Seventy toasts give 294, two more
  // cost 8.40 and add 8, and five hundred add 2100, which makes 2402. The tier and its policy must
  // change together.
  expect(await tierAfter(70)).toEqual([294, 'Basic', 'Basic']);
  expect(await tierAfter(2)).toEqual([302, 'Silver', 'Silver']);
  expect(await tierAfter(500)).toEqual([2402, 'Platinum', 'Platinum']);
});

test('whoever has the link sees an order, but only its sender sees for whom it is', async ({ request }) => {
  const personal = { username: 'Maya Tan', phone: '81112222', email: 'maya@mail.example' };
  const find = await loadMenu(request);
  const deviceId = crypto.randomUUID();
  const signIn = await request.post('/api/v1/store/devicelogin.json', { data: { deviceId } });
  const headers = { sid: (await signIn.json()).sessionId };
  const order = { storeId: 101, session: headers.sid, orderitems: [line(find('Kaya Toast'))] };
  const data = { ...order, deviceId, ...personal, charge: cash };
  const { id } = (await (await request.post('/api/v1/menu/order.json', { data, headers })).json()).data;
  const read = async (options = {}) =>
    (await (await request.get(`/api/v1/menu/order/${id}.json`, options)).json()).data;
  // The sender is known by the session or, without one, by the device. Even then the answer must
  // not repeat the key that the order was sent with.
  for (const sender of [{ headers }, { params: { deviceId } }])
    expect(await read(sender)).toMatchObject({
      ...personal,
      session: expect.not.stringMatching(headers.sid),
    });
  // A stranger, another member and another device all get the state and the sum, but no name,
  // phone, device or session.
  for (const other of [{}, { headers: { sid: 'demo' } }, { params: { deviceId: 'other' } }]) {
    const seen = await read(other);
    expect(seen).toMatchObject({ status: 'received', grandTotal: 4.2 });
    expect(JSON.stringify(seen)).not.toMatch(/maya|8111|deviceId|session/i);
  }
  const delivery = await (await request.get('/api/v1/menu/order/6003.json')).json();
  expect(JSON.stringify(delivery)).not.toMatch(/Mei Lin|81234567|meilin|Tiong Bahru Road, #05|uuid/);

  // A member has ordered on the same device, and logged out.
  await request.post('/api/v1/menu/order.json', { data, headers: { sid: ownMember() } });
  // The member's order went out with the same device id, yet the history asked for by device alone
  // lists the guest's order and not the member's.
  const history = await (await request.get('/api/v1/menu/history.json', { params: { deviceId } })).json();
  expect(history.data.map((listed: { id: number }) => listed.id)).toEqual([id]);
});

test('an order that comes again is answered in full, and changed, only where it was placed', async ({
  request,
}) => {
  const find = await loadMenu(request, 602);
  const [uuid, deviceId] = [crypto.randomUUID(), crypto.randomUUID()];
  const order = {
    storeId: 602,
    type: 'byod',
    spot: 'A12',
    uuid,
    deviceId,
    username: 'Maya',
    phone: '81112222',
    orderitems: [line(find('Kaya Toast'))],
  };
  // Sends the same uuid whatever else changes, so each later call is a repeat of the first order,
  // though perhaps from another person or device.
  const post = async (more = {}, sid = '') =>
    (await request.post('/api/v1/menu/order.json', { data: { ...order, ...more }, headers: { sid } })).json();
  const { data: placed } = await post({}, 'demo');
  // The session has ended, somebody else has signed in here, and they are back.
  for (const sid of ['', 'demo-lapsed', 'demo'])
    expect((await post({}, sid)).data, sid).toMatchObject({ id: placed.id, username: 'Maya' });

  // Somebody at the same table with a device of their own. They may see what was ordered there,
  // but not by whom.
  const mate = { deviceId: crypto.randomUUID(), username: 'Jo', phone: '83334444' };
  const table = { storeId: 602, mode: 'byod', spot: 'A12', deviceId: mate.deviceId };
  const answers = [
    await post(mate),
    await (await request.get('/api/v1/menu/history.json', { params: table })).json(),
    await (await request.post('/api/v1/menu/session.json', { data: table })).json(),
  ];
  for (const answer of answers) {
    // Makes sure that the dish is there before looking for what must not be, as an empty answer
    // would pass the second check.
    expect(JSON.stringify(answer)).toContain('Kaya Toast');
    expect(JSON.stringify(answer)).not.toMatch(new RegExp(`Maya|81112222|${uuid}|${deviceId}`));
  }
  // The mate's post carried another name and phone under the same uuid. The order still has the
  // first ones, so the repeat has changed nothing.
  expect((await post()).data).toMatchObject({ username: 'Maya', phone: '81112222' });
});

test('files come compressed, and those with a hash are kept', async ({ request }) => {
  const page = await (await request.get('/order/store/101')).text();
  expect(page).toMatch(/src="start-hooks-\w{8}\.js"/);
  // The script's name is read from the page, since its hash differs from build to build.
  const script = /src="(main-[^"]+)"/.exec(page)?.[1] ?? '';
  const { 'content-encoding': encoding, 'cache-control': caching } = (
    await request.get(`/${script}`)
  ).headers();
  expect(encoding).toBe('br');
  expect(caching).toContain('immutable');
  // The second path climbs out of the served folder with encoded dots. It has to end in 404 like a
  // file that doesn't exist.
  for (const path of ['/assets/none.svg', '/%2e%2e/%2e%2e/package.json', '/pictures/none.svg'])
    expect((await request.get(path)).status(), path).toBe(404);
});

const unknownWay = { gateway: 'shells', method: 'shells' };

/**
 * Gives the body whatever the HTTP status is, so refusals are recognised by their errorCode. An
 * empty sid stands for a guest who isn't signed in.
 */
async function send(request: APIRequestContext, path: string, data: object, sid = '') {
  return (await request.post(`/api/v1/menu/${path}`, { data, headers: { sid } })).json();
}

test('the backend takes no order whose payment, sum, code, time or passcode does not fit', async ({
  request,
}) => {
  // This store opened an hour ago and closes in an hour, so a delivery set for three hours from
  // now falls after closing at whatever time the test runs.
  const closesSoon = await ownStore(request, 101, { openings: hoursFromNow(-60, 60) });
  const cases: [number, object, string][] = [
    [101, { grandTotal: 4.19 }, 'PRICE_CHANGED'],
    [101, { usedPoints: 100 }, 'PRICE_CHANGED'],
    [101, { charge: undefined }, 'NO_CHARGE'],
    [101, { promoCode: 'NOPE' }, '464'],
    [101, { type: 'delivery' }, '492'],
    [404, { note: 'late' }, '403'],
    [closesSoon, { type: 'delivery', schedule: Date.now() + 3 * 60 * 60_000 }, '403'],
    [405, { type: 'byod', spot: 'A9', passcode: '1111' }, 'WRONG_PASSCODE'],
  ];
  for (const [storeId, more, errorCode] of cases) {
    const orderitems = [line((await loadMenu(request, storeId))('Kaya Toast'))];
    // The extras come last, so a case can also take the payment away: an undefined charge is left
    // out when the body is turned into JSON.
    const order = { storeId, type: 'takeaway', orderitems, charge: cash, ...more };
    expect(await send(request, 'order.json', order), errorCode).toMatchObject({ errorCode });
  }
});

test('a saved card pays only for the member who has saved it', async ({ request }) => {
  const [owner, other] = [ownMember(), ownMember()];
  const cards = await (await request.get('/api/v1/pay/token.json', { headers: { sid: owner } })).json();
  const card = cards.data.find(({ gateway }: { gateway: string }) => gateway === 'stripe');
  const orderitems = [line((await loadMenu(request, 410))('Kaya Toast'))];
  const way = { id: 'stripe-creditcard', gateway: 'stripe', method: 'creditcard', key: 'pk_test_demo' };
  const order = { storeId: 410, type: 'takeaway', orderitems, charge: { ...way, token: card.value } };
  // Neither another member nor a guest may use the card's token, although both know its value. The
  // same order then goes through for its owner.
  for (const sid of [other, ''])
    expect(await send(request, 'order.json', order, sid)).toMatchObject({ errorCode: 'FOREIGN_CARD' });
  expect(await send(request, 'order.json', order, owner)).toMatchObject({ data: { paid: true } });
});

test("the bank's page takes no money for a payment that was begun anew, or for a bill that was paid with more on it", async ({
  request,
}) => {
  // A store of its own keeps the orders of other tests off the bill of table A11.
  const storeId = await ownStore(request, 602);
  const charge = { id: 'c2p-v2', gateway: 'c2pV2', method: 'creditcard' };
  const order = { storeId, charge, orderitems: [line((await loadMenu(request, storeId))('Kaya Toast'))] };
  // Presses Pay on the bank's page for the given charge and then asks the order itself whether it
  // is paid. The redirect isn't followed, as only the decision matters here.
  const isPaidAfter = async ({ data, charge: { id } }: { data: { id: number }; charge: { id: string } }) => {
    const form = { decision: 'pay' };
    await request.post(`/api/demo/pay/bank-decision?charge=${id}`, { form, maxRedirects: 0 });
    return (await (await request.get(`/api/v1/menu/order/${data.id}.json`)).json()).data.paid;
  };
  const takeaway = { ...order, type: 'takeaway', uuid: crypto.randomUUID(), deviceId: crypto.randomUUID() };
  // Both posts share a uuid, so the second begins a new payment for the same order. From then on
  // the first charge is out of date, and paying it must change nothing.
  const [left, begunAnew] = [
    await send(request, 'order.json', takeaway),
    await send(request, 'order.json', takeaway),
  ];
  expect([await isPaidAfter(left), await isPaidAfter(begunAnew)]).toEqual([false, true]);

  // Orders at the table carry no payment; the bill is paid at the checkout. The second round adds
  // a toast, so the first charge covers only part of what is owed.
  const table = { ...order, type: 'byod', spot: 'A11', charge: undefined };
  const beginBill = async () => {
    await send(request, 'order.json', table);
    return send(request, `checkout.json?storeId=${storeId}&spot=A11`, { charge });
  };
  const [first, withMore] = [await beginBill(), await beginBill()];
  // The larger bill is paid first. After that the older charge for a part of the same orders must
  // not take money again.
  expect([await isPaidAfter(withMore), await isPaidAfter(first)]).toEqual([true, false]);
});

test('an order whose payment is refused keeps no stock, and can be paid again', async ({ request }) => {
  const orderitems = [line((await loadMenu(request, 408))('Oysters on Ice'), 3)];
  const [uuid, deviceId] = [crypto.randomUUID(), crypto.randomUUID()];
  const order = { storeId: 408, type: 'takeaway', uuid, deviceId, orderitems };
  // Two tries are refused, one under a fresh uuid and one under the uuid used below. Each asks for
  // three portions, and the later payment must still find its own three.
  for (const each of [crypto.randomUUID(), uuid])
    expect(await send(request, 'order.json', { ...order, uuid: each, charge: unknownWay })).toMatchObject({
      errorCode: 'FOREIGN_PAYMENT',
    });
  const again = { charge: cash, deviceId };
  // The refused order can be found by its uuid, so it has been kept though its payment failed. The
  // device id shows that the one paying is the one who sent it.
  expect(await send(request, `reprocesspayment.json?orderId=${uuid}`, again)).toMatchObject({
    data: { uuid, payment: 'cash' },
    charge: { gateway: 'cash' },
  });
  expect(await send(request, 'reprocesspayment.json?orderId=6001', { charge: cash })).toMatchObject({
    errorCode: 'ALREADY_PAID',
  });
});

test('an order takes its points from the member, and the money earns new ones', async ({ request }) => {
  const headers = { sid: ownMember() };
  const orderitems = [line((await loadMenu(request))('Kaya Toast'), 10)];
  const data = { storeId: 101, type: 'takeaway', orderitems, usedPoints: 480, charge: cash };
  const answer = await (await request.post('/api/v1/menu/order.json', { data, headers })).json();
  // Ten toasts cost 42. The 480 points are worth 4.80, which leaves 37.20 to charge, and that
  // earns 37 new points. No other usable batch may remain, so the old points are fully spent.
  expect(answer).toMatchObject({
    data: { grandTotal: 42, chargeAmount: 37.2, payments: [{ waivePayment: true, detail: { amount: 4.8 } }] },
  });
  const batches = (await (await request.get('/api/v2/loyalty/points.json', { headers })).json()).data;
  expect(batches.filter(({ type }: { type: string }) => type === 'usable')).toMatchObject([{ balance: 37 }]);
});

test("a member's points pay for dishes at one stall of a food court, and a part of another's", async ({
  request,
}) => {
  const headers = { sid: ownMember() };
  const stall = async (storeId: number, dish: string, quantity: number) => ({
    storeId,
    orderitems: [line((await loadMenu(request, storeId))(dish), quantity)],
  });
  const subs = [await stall(101, 'Kaya Toast', 10), await stall(310, 'Cake of the Day', 1)];
  const data = { courtId: 58, type: 'takeaway', subs, usedPoints: 480, charge: cash };
  const calculated = await request.post('/api/v1/menu/calculate.json', { data, headers });
  // The cake is paid for with 200 points and adds no money to the sum. Of the 480 points 280 are
  // left for the toasts, worth 2.80: 42 - 2.80 = 39.20, which earns 39 new points.
  const figures = { grandTotal: 42, chargeAmount: 39.2, usedPoints: 280, usedPointsForItem: 200 };
  expect(await calculated.json()).toMatchObject({ data: { ...figures, usablePoints: 280 } });

  // The calculation was asked for 480 and answered with 280 usable points. The order has to be
  // sent with that answer, not with the first wish.
  const posted = { ...data, usedPoints: 280 };
  const answer = await request.post('/api/v1/menu/orders.json?courtId=58', { data: posted, headers });
  expect(await answer.json()).toMatchObject({
    data: { ...figures, payments: [{ waivePayment: true, detail: { amount: 2.8 } }] },
  });
  const batches = (await (await request.get('/api/v2/loyalty/points.json', { headers })).json()).data;
  expect(batches.filter(({ type }: { type: string }) => type === 'usable')).toMatchObject([{ balance: 39 }]);
});

test("a profile takes nobody else's e-mail address", async ({ request }) => {
  // Saves the same profile twice with different addresses. The second is accepted, so the 409
  // before it is about the address and not about the session.
  const save = async (email: string) => {
    const data = { firstName: 'Mei Lin', email };
    return request.put('/api/v1/crm/member.json', { data, headers: { sid: 'demo-lapsed.own' } });
  };
  expect((await save('MeiLin@forkly.example')).status()).toBe(409);
  expect((await save('lapsed+own@forkly.example')).status()).toBe(200);
});

test("a table's bill is the sum of what its guests have ordered, whoever pays, and closes their orders", async ({
  request,
}) => {
  const gyudon = (await loadMenu(request))('Charcoal Beef Gyudon');
  const [anna, ben] = [ownMember(), ownMember()];
  const coupon = { offers: [{ id: 6020 }] };
  const order = { storeId: 101, type: 'byod', spot: 'A11', orderitems: [line(gyudon)] };
  expect((await send(request, 'order.json', { ...order, ...coupon }, anna)).data.grandTotal).toBe(8.9);
  expect((await send(request, 'order.json', { ...order, promoCode: 'WELCOME10' })).data.grandTotal).toBe(
    13.95,
  );

  // Anna's dish counts 13.90 less 5, that is 8.90, and the guest's 15.50 less 1.55, that is 13.95.
  // Together that is 29.40 less 6.55, or 22.85.
  const figures = { total: 29.4, discount: 6.55, grandTotal: 22.85, chargeAmount: 22.85 };
  const address = 'checkout.json?storeId=101&spot=A11';
  // Neither the payer's membership nor the coupon sent along may change the bill. The orders keep
  // the prices they were placed at.
  for (const payer of [undefined, anna, ben])
    expect(await send(request, `${address}&calculate=true`, coupon, payer)).toMatchObject({ data: figures });
  const session = { storeId: 101, mode: 'byod', spot: 'A11' };
  expect((await send(request, 'session.json', session)).data.order).toMatchObject(figures);

  // The sum sent is that of one order alone. A payer who has seen an old sum is refused rather
  // than charged more than they agreed to.
  expect(await send(request, address, { grandTotal: 13.95 })).toMatchObject({ errorCode: 'PRICE_CHANGED' });
  // The eCredit is given in hundredths, so 2285 is the bill of 22.85. The tip of 1 comes on top
  // and makes 23.85.
  const bill = { uuid: crypto.randomUUID(), usedEcredit: 2285, tips: 1 };
  const { data } = await send(request, address, bill, ben);
  expect(data).toMatchObject({ type: 'checkout', paid: true, grandTotal: 23.85, afterEcredit: 115 });
  // The same uuid gives the same payment back. It must be answered before the check for an open
  // bill, which would refuse any other request now.
  expect(await send(request, address, bill, ben)).toMatchObject({ data: { id: data.id } });
  expect(await send(request, address, {})).toMatchObject({ errorCode: 'NO_OPEN_BILL' });
});

test("a table's bill is that of one party: open until the till has the cash, and out of reach for the next guests", async ({
  request,
}) => {
  const table = { storeId: 602, spot: 'A11' };
  const toast = (await loadMenu(request, 602))('Kaya Toast');
  const sid = ownMember();
  const order = async () => {
    const data = { ...table, type: 'byod', session: sid, orderitems: [line(toast)] };
    return (await (await request.post('/api/v1/menu/order.json', { data, headers: { sid } })).json()).data;
  };
  const arrive = async (session: string = crypto.randomUUID()) =>
    (await send(request, 'session.json', { ...table, mode: 'byod', session })).data;
  const { id, session: key } = await order();
  // The party's key is handed to friends and shown on the receipt, so it must not be the session
  // that signs the member in.
  expect(key).not.toBe(sid);
  // Whoever is sent the receipt can pay that bill.
  const receipt = async () => (await (await request.get(`/api/v1/menu/order/${id}.json`)).json()).data;
  expect(await receipt()).toMatchObject({ session: key });
  const friends = [await arrive(key), await arrive(key)];
  expect(friends[0].order).toMatchObject({ session: key, grandTotal: 4.2 });
  // A key signs nobody in, be it that of the party or one that is printed at the table.
  const guests = [...friends, await arrive('abc1'), await arrive('abc1')];
  // All four arrivals get a session of their own, even those that came with the same key, so
  // guests at a table aren't mixed up with each other.
  expect(new Set(guests.map(({ sessionId }) => sessionId)).size).toBe(4);

  const address = 'checkout.json?storeId=602&spot=A11';
  // Choosing cash doesn't settle the bill: it remains unpaid, and a newcomer at the table can
  // still pay it.
  expect((await send(request, address, { charge: cash, session: key })).data).toMatchObject({ paid: false });
  expect(await arrive()).toMatchObject({ payable: true });

  await request.post('/api/demo/tables.json', { data: table });
  // After the table has been reset a newcomer finds nothing to pay, although the first party's
  // bill is still unpaid and can be reached with its key.
  expect(await arrive()).toMatchObject({ payable: false });
  await order();
  // The old key settles the first toast alone. The one ordered just before belongs to the next
  // party and is still open when somebody arrives below.
  const { data: settled } = await send(request, address, { session: key, usedEcredit: 420 }, sid);
  expect(settled).toMatchObject({ paid: true, total: 4.2 });
  // Once the bill is paid, its receipt no longer gives out a key, and the old key opens no bill.
  expect(await receipt()).not.toHaveProperty('session');
  expect(await send(request, address, { session: key })).toMatchObject({ errorCode: 'NO_OPEN_BILL' });
  expect(await arrive()).toMatchObject({ payable: true, order: { grandTotal: 4.2 } });
  const history = async (session: string) =>
    (
      await request.get('/api/v1/menu/history.json', { params: { ...table, session, type: 'checkout' } })
    ).json();
  // The finished payment is listed for whoever has the party's key, and not for somebody who
  // merely names the table.
  expect([(await history(key)).data.length, (await history('')).data.length]).toEqual([1, 0]);
});

test('the backend has days for later only where a store takes such orders, by its own clock', async ({
  request,
}) => {
  const daysOf = async (storeId: number, mode: string) => {
    const answer = await request.get('/api/v1/shop/slots.json', { params: { storeId, mode, type: 'date' } });
    return ((await answer.json()) as { data: { startDate: string }[] }).data.map(
      ({ startDate }) => startDate,
    );
  };
  expect(await daysOf(201, 'takeaway')).toEqual([]);
  expect(await daysOf(326, 'delivery')).toEqual([]);
  // In the last hour of its day nothing is left of it.
  const soon = new Date(Date.now() + 59 * 60_000).toISOString().slice(0, 10);
  // At 23:30 UTC, 59 minutes on is 00:29 of the next day, so that day must be offered first. At
  // noon it is still today. The date is cut from a UTC string, so the expected day is that of UTC.
  expect((await daysOf(326, 'takeaway'))[0]).toBe(soon);
});
