import { findStore, withoutMenu } from '../data/stores';
import { type ApiRequest, escapeHtml, Reply, type Routes, text } from '../http';
import { requireMember, senderOf } from './members';
import { history } from './orders';

/** By the id of the member or guest, then of the store. A store that was taken off stays, with false. */
const bookmarks = new Map<string, Map<number, boolean>>();

function ownOf(request: ApiRequest): Map<number, boolean> {
  const { id } = senderOf(request) ?? requireMember(request);
  const own = bookmarks.get(id) ?? new Map<number, boolean>();
  bookmarks.set(id, own);
  return own;
}

export function storeBookmarks(request: ApiRequest) {
  return [...ownOf(request)]
    .map(([contentId, favorite]) => ({ contentId, favorite, store: withoutMenu(findStore(contentId)) }))
    .filter(({ store }) => store.brandId === Number(request.query.get('brandId')));
}

export function bookmarkStore(request: ApiRequest) {
  const contentId = findStore(request.body['contentId']).id;
  const favorite = text(request.body['favorite']) === 'true';
  ownOf(request).set(contentId, favorite);
  return { contentId, favorite };
}

/** Made-up streets around a pin, turned by the store's id so that no two look alike. */
function sketchMap(storeId: number): string {
  const streets = [-250, -110, 40, 150, 290, 400, 540, 680].map((at) => `M-300 ${at}H800M${at} -300V800`);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 500 500" width="500" height="500">` +
    `<rect width="500" height="500" fill="#ecebe6"/><g transform="rotate(${(storeId * 37) % 360} 250 250)">` +
    `<path d="M40 150h110v140H40z" fill="#d3e8c8"/><path d="M400 40h140v250H400z" fill="#cfe3f2"/>` +
    `<path d="${streets.join('')}" stroke="#fff" stroke-width="14"/></g>` +
    `<path d="M250 270c-14-18-22-30-22-42a22 22 0 0 1 44 0c0 12-8 24-22 42z" fill="#c0392b"/>` +
    `<circle cx="250" cy="228" r="8" fill="#fff"/></svg>`
  );
}

export const locatorRoutes: Routes = {
  /** A picture of the map around a store. Answers with a picture. */
  'GET /api/v1/asset/map.jpg': ({ query }) =>
    new Reply(sketchMap(findStore(query.get('storeId')).id), { 'content-type': 'image/svg+xml' }),

  /** With `page=brand-summary`: the page with a member's order history, shown in a frame. Answers with a page. */
  // The page of the web's ordering site that the member side shows in a frame.
  'GET /scan': (request) => {
    const { query } = request;
    const orders = history({
      ...request,
      headers: { sid: query.get('session') ?? '' },
      query: new URLSearchParams({ brandId: query.get('brand') ?? '' }),
    });
    const rows = orders.map(
      ({ id, grandTotal }) => `<p>Order ${escapeHtml(id)}: <b>$${Number(grandTotal).toFixed(2)}</b></p>`,
    );
    return Reply.page(
      `<!doctype html><html lang="en"><meta name="viewport" content="width=device-width"><title>Your orders</title>` +
        `<body style="margin:24px;font:16px sans-serif"><main><h1>Your orders</h1>${rows.join('') || '<p>None yet.</p>'}</main></html>`,
    );
  },
};
