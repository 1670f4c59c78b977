/*
 * Answers what the app asks around an order: when or where it can be placed, which articles to
 * show, and what a member has marked as a favourite. A question for places goes to the store
 * search. For days and times, the store must first take orders ahead in that mode, and then the
 * same slot list serves both: it is the answer for one date, and its length decides whether a day
 * is offered. Favourite dishes live in memory here by member id, while favourite stores are handed
 * on to the locator.
 */
import { brandDocument } from '../data/brands';
import { manila } from '../data/brands/abroad';
import { countryPolicy } from '../data/id-card-discounts';
import { clock, hoursOn, storeDate, storeMinutes } from '../data/opening-hours';
import { isCooking } from '../data/periods';
import { findStore, isFullyBooked } from '../data/stores';
import { texts } from '../data/texts';
import { ApiError, type ApiRequest, type Routes } from '../http';
import { bookmarkStore, storeBookmarks } from './locator';
import { requireMember } from './members';
import { searchStores } from './store-search';

/**
 * Also the shortest notice for an order today, and the step by which full slots are picked.
 */
const SLOT_MINUTES = 30;
const DAYS_AHEAD = 7;

/** Many backends have no days for a store that takes orders only for now. */
function takesOrdersAhead(storeId: unknown, mode: string | null): boolean {
  // Catering needs no setting, so it is answered before the store is looked up.
  if (mode === 'catering') return true;
  const { brandId, menu } = findStore(storeId);
  // The menu's own settings are spread last and win over those of the brand.
  const settings: Record<string, unknown> = { ...brandDocument(brandId).context.config.data, ...menu.config };
  const names: Record<string, string> = {
    takeaway: 'advanceTakeawayDays',
    delivery: 'advanceDeliveryDays',
    dinein: 'advanceDineinDays',
    dineinWithSpot: 'advanceDineinWithSpotDays',
  };
  // A missing or unlisted mode finds no setting name and counts as no.
  return !!settings[names[mode ?? ''] ?? ''];
}

/** The half hours of a day that can still be chosen. */
function slotsOn(storeId: unknown, date: string, mode: string | null) {
  const store = findStore(storeId);
  const hours = hoursOn(store.openings, date);
  // A closed day gives an empty list, which also drops it from the list of days.
  if (!hours || isFullyBooked(storeId)) return [];
  const opens = hours[0];
  // Slots end with the day, even where the hours go on.
  const closes = hours[1] > opens ? hours[1] : 24 * 60;
  // Slots are counted from midnight, not from opening: 13:00 is 780 / 30 = 26, which leaves 2 when
  // divided by 3 and is full, while 12:00 leaves 0. Full slots stay in the list, with all 20
  // places used.
  const isFull = (start: number) =>
    store.features.includes('pickup-quota') && (start / SLOT_MINUTES) % 3 === 2;
  const { timezone } = store;
  // Cooking periods are asked for plain "dinein", with or without a spot.
  const slotMode = (mode ?? '').replace('WithSpot', '');
  // Only today has a lower limit, by the store's own clock. At 14:10 it is 850 + 30 = 880 minutes,
  // so the slot at 14:30 (870) is gone and 15:00 is the first.
  const earliest = date === storeDate(0, timezone) ? storeMinutes(timezone) + SLOT_MINUTES : 0;
  // A remainder shorter than a slot is dropped: 10:00 to 21:45 is 705 minutes, which makes 23
  // slots, the last from 21:00 to 21:30.
  const count = Math.floor((closes - opens) / SLOT_MINUTES);
  // Catering skips the check of cooking periods but keeps the notice. The end time is capped at
  // 23:59, so that a slot from 23:30 stays within its day.
  return Array.from({ length: count }, (_, at) => opens + at * SLOT_MINUTES)
    .filter(
      (start) => start >= earliest && (mode === 'catering' || isCooking(store.menu.periods, slotMode, start)),
    )
    .map((start) => ({
      id: `${date}-${clock(start)}`,
      startTime: clock(start),
      endTime: clock(Math.min(start + SLOT_MINUTES, 24 * 60 - 1)),
      quota: 20,
      used: isFull(start) ? 20 : 0,
    }));
}

/** Favourite items of each member. */
const favourites = new Map<string, Set<number>>();

/**
 * Stores the empty value on first use, so that callers can change what they get back and find the
 * change next time.
 */
function ownOf<T>(store: Map<string, T>, request: ApiRequest, empty: () => T): T {
  const { id } = requireMember(request);
  const own = store.get(id) ?? empty();
  store.set(id, own);
  return own;
}

/**
 * The wordings stand in the same order throughout: English, Chinese, Japanese. Triggers and
 * periods are only passed along here, not evaluated.
 */
const articles = [
  {
    id: 1,
    ...texts('title', ['Our kitchen', '關於我們', '私たちの厨房']),
    ...texts('body', [
      '<p>We cook what Singapore loves: <strong>honest bowls, slow broths and bread from our own oven</strong>.</p>',
      '<p>我們烹調新加坡人喜愛的味道：<strong>真材實料的飯碗、慢火熬湯與自家烘焙麵包</strong>。</p>',
      '<p>シンガポールが愛する味を。<strong>正直な丼、じっくり煮込んだスープ、自家製のパン</strong>。</p>',
    ]),
    trigger: ['restaurant-info'],
    periods: null,
  },
  {
    id: 2,
    ...texts('title', ['New this week', '本週新品', '今週の新メニュー']),
    ...texts('body', [
      '<p>Lobster rice is back, for <strong>Gold members</strong> only.</p>',
      '<p>龍蝦飯回來了，<strong>金卡會員</strong>專享。</p>',
      '<p>ロブスターごはんが帰ってきました。<strong>ゴールド会員</strong>限定です。</p>',
    ]),
    trigger: ['enter-menu'],
    // Only one store has this period.
    periods: ['NEWS'],
  },
  {
    id: 6060,
    ...texts('title', ['The Forkly story', 'Forkly 的故事', 'Forkly のあゆみ']),
    ...texts('body', [
      '<p>We began with <strong>one stall and one pot of broth</strong>. The pot is still on.</p>',
      '<p>我們由<strong>一個攤檔、一鍋湯</strong>開始，爐火至今未熄。</p>',
      '<p><strong>一軒の屋台と一つの鍋</strong>から始まりました。その火は今も絶やしていません。</p>',
    ]),
    trigger: ['about-us'],
    periods: null,
  },
];

export const directoryRoutes: Routes = {
  /** Days, times or places for an order for later. Answers with a list of {@link TimeSlot}. */
  'GET /api/v1/shop/slots.json': ({ query, headers }) => {
    // Comes first because a search for places names no single store.
    if (query.get('type') === 'location') {
      const stores = searchStores({ query, headers }, `modes:${query.get('mode')}`);
      // The location is lifted out of the store to stand beside it.
      return { data: stores.map(({ location, ...store }) => ({ quota: 20, store, location })) };
    }
    const storeId = query.get('storeId');
    // No orders ahead is an empty list, not an error, and is settled before the date is looked at.
    if (!takesOrdersAhead(storeId, query.get('mode'))) return { data: [] };
    if (query.get('type') === 'time') {
      const date = query.get('date') ?? '';
      if (!/^\d{4}-\d{2}-\d{2}$/.test(date)) throw new ApiError(400, 'BAD_DATE', 'The date is not valid.');
      return { data: slotsOn(storeId, date, query.get('mode')) };
    }
    const { timezone } = findStore(storeId);
    // Starts with today in the store's timezone, which may be another date than the server's.
    const days = Array.from({ length: DAYS_AHEAD }, (_, at) => storeDate(at, timezone));
    // A day's quota is its number of slots times the 20 of each, so 10 slots give 200. Both places
    // must use the same 20.
    return {
      data: days
        .map((startDate) => ({
          startDate,
          quota: slotsOn(storeId, startDate, query.get('mode')).length * 20,
        }))
        .filter(({ quota }) => quota > 0),
    };
  },

  /** Articles: news on entry, about the brand, terms. Answers with a list: `id`, `title`, `body` and `trigger`. */
  'GET /api/v1/store/article.json': ({ query }) => ({
    data: Number(query.get('brandId')) === manila.id ? [...articles, countryPolicy] : articles,
  }),

  /** The member's favourite dishes or stores. Answers with a list: `contentId`. */
  'GET /api/v1/store/bookmark.json': (request) => ({
    data:
      request.query.get('type') === 'Store'
        ? storeBookmarks(request)
        : [...ownOf(favourites, request, () => new Set())].map((contentId) => ({ contentId })),
  }),
  /** Marks a favourite dish or store, or takes the mark away. Answers with `contentId`. */
  'POST /api/v1/store/bookmark.json': (request) => {
    // Stores have their own record in the locator, so this must return before the id could land
    // among the dishes.
    if (request.body['type'] === 'Store') return { data: bookmarkStore(request) };
    const own = ownOf(favourites, request, () => new Set<number>());
    const contentId = Number(request.body['contentId']);
    // Catches zero as well as text that is no number, since both are falsy after the conversion.
    if (!contentId) throw new ApiError(400, 'NO_ITEM', 'The item is missing.');
    // Takes false as a boolean or as text. Anything else, even a missing field, adds the mark, and
    // marking twice changes nothing.
    if (String(request.body['favorite']) === 'false') own.delete(contentId);
    else own.add(contentId);
    return { data: { contentId } };
  },
};
