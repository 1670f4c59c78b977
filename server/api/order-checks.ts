import { setTimeout } from 'node:timers/promises';
import { isOpenAt, storeMinutes } from '../data/opening-hours';
import { isCooking } from '../data/periods';
import type { Store } from '../data/stores';
import { ApiError, text, type ApiRequest } from '../http';
import { cents } from '../pricing/bill';
import { readList, type Json, type Line } from '../pricing/lines';
import { findAddress, refuseForeignAddress } from './addresses';
import { checkRoom } from './hotel';
import { isTableClosed } from './menu';

const BAD_DAYS_STORE = 404;
const PASSCODE = '1234';

/** These go out with the app's own figures, and are worked out anew when the guest is there. */
const PRICED_LATER = ['preorder', 'prekiosk'];

/** One store has a bad day when the order's note names it. */
export function hasBadDay({ storeId, note }: Json, word: string): boolean {
  return Number(storeId) === BAD_DAYS_STORE && text(note).split(/\W+/).includes(word);
}

/** What hits calculations and posts alike. */
export async function playBadDay(body: Json): Promise<void> {
  if (hasBadDay(body, 'broken')) throw new ApiError(500, '500', 'The till does not answer.');
  if (hasBadDay(body, 'slow')) await setTimeout(5000);
}

/** Somebody comes for these, or waits for them at home. */
const HANDED_OVER = ['takeaway', 'dinein', 'delivery', 'catering'];
/** Between the tap and the post a guest may have typed a card's number. */
const LATEST = 5 * 60_000;

/** Nobody cooks at a time that has passed, while the store is closed, or after last orders. Who sits at a table asks the staff. */
export function checkTime({ openings, timezone, menu }: Store, body: Json): void {
  if (hasBadDay(body, 'slot')) throw new ApiError(409, '409', 'TIMESLOT_FULL');
  if (hasBadDay(body, 'late')) throw new ApiError(403, '403', 'INVALID_PICKUPTIME');
  const type = text(body['type']);
  if (!HANDED_OVER.includes(type)) return;
  const now = Date.now();
  const time = Number(body['pickupTime'] ?? body['schedule']) || now;
  const cooks =
    type === 'catering' || !!body['spot'] || isCooking(menu.periods, type, storeMinutes(timezone, time));
  if (time < now - LATEST || !isOpenAt(openings, timezone, time) || !cooks)
    throw new ApiError(403, '403', 'INVALID_PICKUPTIME');
}

export function checkAddress(request: ApiRequest): void {
  const { type, addressId, pickupId } = request.body;
  const isDelivered = type === 'delivery' || (type === 'catering' && !pickupId);
  if (isDelivered && !findAddress(addressId))
    throw new ApiError(400, 'NO_ADDRESS', 'Please tell us where to deliver.');
  refuseForeignAddress(request);
}

const MODE_NAMES: Record<string, string> = { dinein: 'dine-in', byod: 'orders from tables' };

/** Staff close a store or a table, or pause a way to order, while guests are choosing. A court's guests must read which stall it is. */
export function checkService(store: Store, body: Json): void {
  const type = text(body['type']);
  if (store.closed) throw new ApiError(409, 'CLOSED', `${store.name} is closed.`);
  if (store.suspended.includes(type))
    throw new ApiError(409, 'PAUSED', `${store.name} has paused ${MODE_NAMES[type] ?? type}.`);
  if (type === 'byod' && isTableClosed(store, text(body['spot'])))
    throw new ApiError(409, 'TABLE_CLOSED', 'This table is closed.', 'Please ask our staff.');
}

/** A dish may stand on several lines. */
function checkLeast(lines: Line[]): void {
  for (const { item } of lines.flatMap(({ picks }) => picks.slice(0, 1))) {
    const units = lines.reduce((sum, line) => sum + (line.picks[0]?.item === item ? line.quantity : 0), 0);
    if (units && item.min && units < item.min)
      throw new ApiError(400, 'TOO_FEW', `Please order at least ${item.min} of “${item.name}”.`);
  }
}

export function checkStore(store: Store, lines: Line[], body: Json): void {
  const { type, passcode } = body;
  if (!lines.some(({ quantity }) => quantity > 0))
    throw new ApiError(400, 'EMPTY_ORDER', 'The order is empty.');
  checkService(store, body);
  if (store.menu.config['checkItemMin']) checkLeast(lines);
  const { tableLock } = store.pos as { tableLock?: string };
  if (type === 'byod' && tableLock === 'passcode' && passcode !== PASSCODE)
    throw new ApiError(403, 'WRONG_PASSCODE', 'The passcode is not right', 'Please ask our staff for it.');
  checkRoom(store, body);
}

/** Nobody orders for another sum than the one they saw. */
export function checkFigures(posted: Json, priced: Json): void {
  const exception = priced['exception'] as { code: number; key: string } | undefined;
  if (exception) throw new ApiError(400, String(exception.code), exception.key);
  const [refusedCode] = readList(priced['failedPromos']);
  if (refusedCode) throw new ApiError(400, '464', `The code ${text(refusedCode['id'])} is not valid.`);
  const seen = posted['grandTotal'];
  const hasNewSum =
    seen !== undefined &&
    !PRICED_LATER.includes(text(posted['type'])) &&
    cents(seen) !== cents(priced['grandTotal']);
  // Points that have been spent elsewhere leave more to pay.
  const lacksPoints = Number(posted['usedPoints']) > Number(priced['usedPoints']);
  if (hasNewSum || lacksPoints)
    throw new ApiError(409, 'PRICE_CHANGED', 'The price has changed', 'Please look at the new sum.');
}
