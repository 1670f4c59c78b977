import { BRAND_ID, brandDocument, brandOfGroup, brandPlan } from './brands';
import { changed } from './changes';
import { findCourt, hasStallMenu, ownerOfCourt } from './courts';
import { findStore, listStores, ownerOfStore, withoutMenu } from './stores';

const SMALL_BUTTONS_STORE = '4131';
const smallButtons = { data: { crm: { homePageSmallBtnMode: true, selectStoreFromHome: true } } };

/** The brand of a request or a page: the query's, else the path's, else the owner of the store or group, else Forkly. */
export function brandIdOf(query: URLSearchParams, path = ''): number {
  const inPath = (kind: string) => new RegExp(`/${kind}/(\\d+)`).exec(path)?.[1];
  return (
    brandPlan(query.get('brandId'))?.id ??
    brandPlan(inPath('brand'))?.id ??
    ownerOfStore(inPath('store') ?? query.get('storeId')) ??
    ownerOfCourt(inPath('court') ?? query.get('courtId')) ??
    brandOfGroup(inPath('group') ?? query.get('groupId'))?.id ??
    BRAND_ID
  );
}

function withStores<Brand extends { id: number }>(brand: Brand): Brand {
  if (!brandPlan(brand.id)?.carriesStores) return brand;
  return { ...brand, stores: listStores(brand.id).map((store) => ({ ...store, brand: undefined })) };
}

/**
 * The start document of the query's brand, with the court or store that the query names. A court's page asks once more without its
 * court, and must keep its side menu; so must a store's page its settings.
 */
export function initDocument(query: URLSearchParams, page = query) {
  const own = brandDocument(brandIdOf(query));
  const start = `/?brandId=${own.context.brandId}`;
  const document = {
    ...own,
    manifest: { name: own.context.brand.name, display: 'standalone', scope: '/', start_url: start },
  };
  const courtId = query.get('courtId');
  const storeId = query.get('storeId');
  // An unknown one must not cost the page its brand.
  const store = ownerOfStore(storeId) && withoutMenu(findStore(storeId));
  const context = {
    ...document.context,
    brand: withStores(document.context.brand),
    ...(courtId && { courtId: Number(courtId), court: findCourt(courtId) }),
    ...(store && { storeId: store.id, store, location: store.location }),
    ...(page.get('storeId') === SMALL_BUTTONS_STORE && {
      config: changed(document.context.config, smallButtons),
    }),
  };
  if (!hasStallMenu(courtId ?? page.get('courtId'))) return { ...document, context };
  const stalls = { title: 'directory.pages.store-selector-page.title', route: 'modal:popup/store' };
  const nav = { 'side-menu': [...context.config.data.nav['side-menu'], stalls] };
  return { ...document, context: changed(context, { config: { data: { nav } } }) };
}
