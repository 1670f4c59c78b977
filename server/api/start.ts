import { initDocument } from '../data/context';
import { listStores } from '../data/stores';
import { Reply, type Routes } from '../http';

export const startRoutes: Routes = {
  /** Whether guests are sent to a newer app, and its version. */
  'GET /api/v1/store/config.json': () => ({ data: { data: { disableNewApp: true } } }),
  /** The start document: brand, settings and languages. Answers with {@link PageGlobal}. */
  'GET /api/v1/asset/init.json': ({ query, headers }) => ({
    data: initDocument(query, new URL(headers.referer ?? '', 'http://demo').searchParams),
  }),
  /** The context of the start document alone, for a test page. Answers with {@link AppContext}. */
  'GET /api/v1/asset/context.json': ({ query }) => ({ data: initDocument(query).context }),
  /** The context of another brand or store. Answers with {@link AppContext}. */
  'GET /api/v1/store/context.json': ({ query }) => ({ data: initDocument(query).context }),
  /** The context with the brand's stores. Answers with {@link AppContext}, with `stores` in its `brand`. */
  'GET /api/v1/store/directory.json': ({ query }) => {
    const { context } = initDocument(query);
    const stores = listStores(context.brandId);
    return { data: { ...context, brand: { ...context.brand, stores } } };
  },

  // For pages that bring their context along
  'GET /api/demo/pages/context.js': ({ query }) => {
    // Without a profile the app asks for the rest of the start document.
    const { profile, ...others } = initDocument(query);
    const page = {
      ...others,
      ...(query.has('whole') && { profile }),
      ...(query.has('kiosk') && { platform: 'kiosk' }),
    };
    return Reply.script(`window.kolvex = ${JSON.stringify(page)};`);
  },
};
