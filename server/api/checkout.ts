import { randomUUID } from 'node:crypto';
import { brandDocument } from '../data/brands';
import { findStore, type Store } from '../data/stores';
import { ApiError, text, type ApiRequest, type Routes } from '../http';
import { chargeOrder } from '../pay/charges';
import { priceOrder } from '../pricing';
import { hasForeignOffer } from '../pricing/coupons';
import { priceCourt, priceStalls } from '../pricing/court';
import { readLines, readList, type Json } from '../pricing/lines';
import { priceTableBill } from '../pricing/table-bill';
import { priceTier } from '../pricing/tiers';
import { refuseForeignAddress } from './addresses';
import { refuseEndedMember, requireMember, senderOf } from './members';
import {
  checkAddress,
  checkFigures,
  checkService,
  checkStore,
  checkTime,
  hasBadDay,
  playBadDay,
} from './order-checks';
import { describeLines } from './order-record';
import {
  allOrders,
  answerAgain,
  findByUuid,
  findOrder,
  openTableOrders,
  orderFor,
  partyOf,
  recordCourtOrder,
  recordOrder,
  shownOrder,
  subsOf,
  type Order,
} from './orders';
import { holdAgain, holdStock, releaseStock } from './stock';
import { isWalletOrder, postWalletOrder } from './wallet';

function calculate(request: ApiRequest) {
  const { body } = request;
  const store = findStore(body['storeId']);
  const lines = readLines(store, body);
  return { body, store, lines, priced: priceOrder(store, body, lines, senderOf(request)) };
}

type Calculated = ReturnType<typeof calculate>;

/** With the names of today's menu: the app may have an older one. */
const answerTo = ({ store, priced }: Pick<Calculated, 'store' | 'priced'>) => ({
  ...priced,
  orderitems: describeLines(store, priced.orderitems) as typeof priced.orderitems,
});

const uuidOf = (body: Json) => text(body['uuid']) || randomUUID();

function pickupPointOf(store: Store, id: unknown): object | undefined {
  const { pickupPoints } = store.location as { pickupPoints?: { id: number }[] };
  return pickupPoints?.find((point) => point.id === Number(id));
}

/** Records the order of each store and has it paid. All or none: nothing is cooked or kept back for an order that is refused. */
function place(request: ApiRequest, parts: Calculated[], join = ([order]: Order[]) => order) {
  checkAddress(request);
  const held = parts.map((part) => ({ ...part, uuid: uuidOf(part.body) }));
  for (const { store, lines, body } of held) checkStore(store, lines, body);
  if (hasForeignOffer(senderOf(request), request.body))
    throw new ApiError(403, 'FOREIGN_OFFER', 'This reward belongs to somebody else.');
  try {
    // A pre-order takes nothing yet.
    for (const { uuid, store, lines, body } of held)
      if (body['type'] !== 'preorder') holdStock(uuid, store, lines);
    const orders = held.map(({ uuid, store, body, priced }) =>
      recordOrder(
        request,
        { ...body, uuid, pickupPoint: pickupPointOf(store, body['pickupPointId']) },
        priced,
      ),
    );
    const order = join(orders);
    return hasBadDay(request.body, 'unpaid') ? { data: shownOrder(order) } : chargeOrder(request, order);
  } catch (error) {
    for (const { uuid } of held) releaseStock(uuid);
    throw error;
  }
}

/** The brand's first store keeps the books of a paid tier. */
function postTierOrder(request: ApiRequest) {
  const { body } = request;
  const priced = priceTier(body, requireMember(request));
  checkFigures(body, priced);
  const storeId = brandDocument(body['brandId']).context.defaultStoreId;
  return chargeOrder(request, recordOrder(request, body, { ...priced, storeId }));
}

/** Sent again, a paid order is answered as it is, and an unpaid one is replaced. */
async function postOrder(request: ApiRequest) {
  const { body } = request;
  refuseEndedMember(request);
  await playBadDay(body);
  // A kiosk's order comes here from a food court, too.
  if (readList(body['subs']).length) return postCourtOrder(request);
  const again = answerAgain(request, findByUuid(text(body['uuid'])));
  if (again) return again;
  if (isWalletOrder(body)) return postWalletOrder(request);
  if (body['memberTierItem']) return postTierOrder(request);
  checkTime(findStore(body['pickupId'] ?? body['storeId']), body);
  if (hasBadDay(body, 'empty')) return { message: 'The order has not arrived', error: 'Please try again.' };
  const calculated = calculate(request);
  checkFigures(body, calculated.priced);
  return place(request, [calculated]);
}

/** An order over several stores of a food court: one order per store under a common one. */
function postCourtOrder(request: ApiRequest): object {
  const { body } = request;
  refuseEndedMember(request);
  const stalls = priceStalls(body, senderOf(request));
  if (!stalls.length) throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
  const uuids = [body, ...readList(body['subs'])].map(({ uuid }) => text(uuid));
  for (const uuid of uuids) {
    const again = answerAgain(request, findByUuid(uuid));
    if (again) return again;
  }

  for (const { store } of stalls) checkTime(store, body);
  const { subs: _subs, ...priced } = priceCourt(stalls.map((stall) => stall.priced));
  checkFigures(body, priced);
  const parts = stalls.map((stall) => ({ ...stall, body: { ...body, uuid: undefined, ...stall.body } }));
  return place(request, parts, (orders) => recordCourtOrder(request, orders, priced));
}

/** The bill of those at a table, or of the party whose key comes along. */
async function answerTableBill(request: ApiRequest) {
  const { query, body: posted } = request;
  await playBadDay(posted);
  const storeId = findStore(query.get('storeId') || posted['storeId']).id;
  const spot = query.get('spot') || text(posted['spot']);
  const party = partyOf(storeId, spot, text(posted['session']));
  const open = openTableOrders(party);
  const postedAs = uuidOf(posted);
  if (!open.length) {
    const sentBefore = allOrders().find((order) => order['postedAs'] === postedAs && order.paid);
    const again = query.has('calculate') ? undefined : answerAgain(request, sentBefore);
    if (again) return again;
    throw new ApiError(409, 'NO_OPEN_BILL', 'This table has nothing left to pay.');
  }

  const settles = open.map(({ id }) => id);
  const priced = { ...priceTableBill(open, posted), storeId, type: 'checkout' };
  if (query.has('calculate')) return { data: priced };
  checkFigures(posted, priced);
  const body = { ...posted, spot, uuid: `bill-${settles.join('-')}` };
  return chargeOrder(request, recordOrder(request, body, { ...priced, settles, postedAs }));
}

export const checkoutRoutes: Routes = {
  /** Works out what an order costs. Answers with {@link CalculatedOrder}. */
  'POST /api/v1/menu/calculate.json': async (request) => {
    await playBadDay(request.body);
    refuseEndedMember(request);
    refuseForeignAddress(request);
    if (request.body['memberTierItem']) return { data: priceTier(request.body, requireMember(request)) };
    if (readList(request.body['subs']).length) {
      const stalls = priceStalls(request.body, senderOf(request));
      for (const { store } of stalls) checkService(store, request.body);
      return { data: priceCourt(stalls.map(answerTo)) };
    }
    checkService(findStore(request.body['storeId']), request.body);
    return { data: answerTo(calculate(request)) };
  },

  /** Places an order and pays for it. Answers with {@link PlacedOrder}, with a `charge` beside `data` while it is not paid. */
  'POST /api/v1/menu/order.json': postOrder,
  /** Places an order over several stores of a food court. Answers with {@link PlacedOrder}, with those of the stores as `subs`. */
  'POST /api/v1/menu/orders.json': postCourtOrder,
  /** Pays a table's bill; with `calculate`, only works it out. Answers with {@link PlacedOrder}, or {@link CalculatedOrder}. */
  'POST /api/v1/menu/checkout.json': answerTableBill,

  /** Pays an order whose payment has failed. Answers with the same as a new order. */
  'POST /api/v1/menu/reprocesspayment.json': (request) => {
    const order = findOrder(request.query.get('orderId'));
    if (order.paid) throw new ApiError(409, 'ALREADY_PAID', 'This order has been paid already.');
    if (!request.body['charge']) throw new ApiError(400, 'NO_CHARGE', 'Please choose a way to pay.');
    for (const { uuid } of [order, ...subsOf(order)]) holdAgain(uuid);
    return { ...chargeOrder(request, order), data: orderFor(request, order) };
  },
};
