import { renderSVG } from 'uqr';
import { escapeHtml, Reply, type Routes } from '../http';
import { copyOrder, findOrder, holdOrder, shownOrder } from './orders';

/** A rider on the way, in the place of a courier's map. */
const trackerPage = (orderNo: unknown) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <title>Forkly Riders</title>
  <body style="margin: 0; padding: 24px; font-family: system-ui, sans-serif; text-align: center; background: #eef4ec">
    <h1 style="font-size: 20px">Ravi is on his way with order #${escapeHtml(orderNo)}</h1>
    <svg viewBox="0 0 300 240" style="max-width: 480px" role="img" aria-label="The way to you">
      <path id="way" d="M30 200H110V120H200V40H270" fill="none" stroke="#fff" stroke-width="16" stroke-linejoin="round" />
      <circle cx="270" cy="40" r="11" fill="#00803d" />
      <circle r="9" fill="#c0392b">
        <animateMotion dur="24s" repeatCount="indefinite"><mpath href="#way" /></animateMotion>
      </circle>
    </svg>
  </body>
</html>`;

/** What only the demo has: a hand on the orders for tests and for trying things out, the courier's page and the code for the till. */
export const orderControlRoutes: Routes = {
  'POST /api/demo/orders.json': ({ body: { like, ...fields } }) => ({
    data: shownOrder(holdOrder(copyOrder(findOrder(like)), fields)),
  }),
  'POST /api/demo/orders/{id}.json': ({ params, body }) => ({
    data: shownOrder(holdOrder(findOrder(params['id']), body)),
  }),
  'GET /api/demo/orders/{id}/code.svg': ({ params }) =>
    new Reply(renderSVG(String(findOrder(params['id'])['qrcode']), { border: 3 }), {
      'content-type': 'image/svg+xml',
    }),
  'GET /api/demo/orders/{id}/tracker': ({ params }) =>
    Reply.page(trackerPage(findOrder(params['id'])['orderNo'])),
};
