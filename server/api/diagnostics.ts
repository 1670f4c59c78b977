/*
 * Answers the developers' test pages with a fixed status, an empty object, a small HTML page and a
 * search over the brands. One search request can hold several queries, and each is worked out from
 * scratch. Brands become flat records, which are narrowed by text and filter, then by the chosen
 * facets, and finally counted and cut into pages.
 */
import { brands, findBrand } from '../data/brands';
import { ApiError, escapeHtml, Reply, text, type Routes } from '../http';
import { readList, type Json } from '../pricing/lines';

const SEARCH_KEY = '0123456789abcdef'.repeat(4);

/**
 * Filters and facets look fields up by the keys built here, so a renamed key no longer matches the
 * queries that use it.
 */
function brandRecord(id: number) {
  const { name, features, modes, country2, images } = findBrand(id) as Json;
  return {
    id,
    name: text(name),
    image: (images as { logo?: { url: string } } | undefined)?.logo?.url,
    description: `${text(name)} takes orders for ${(modes as string[]).join(', ')}.`,
    published: true,
    feature: features,
    modes,
    country: country2,
    countryCode: country2,
  };
}

/**
 * Gives a list of strings whether the field is missing, single or a list: nothing gives [], 5
 * gives ['5'].
 */
const valuesOf = (record: Json, field: string) => [record[field] ?? []].flat().map(String);

function searchBrands(query: Json) {
  const words = text(query['text']).toLowerCase();
  // "country=SG" splits into field and wanted value. An empty field lets all records through.
  const [field = '', wanted = ''] = text(query['filter']).split('=');
  const records = brands
    .map(({ id }) => brandRecord(id))
    .filter((record) => !field || valuesOf(record, field).includes(wanted))
    .filter(({ description }) => description.toLowerCase().includes(words));
  // Facets narrow each other, while the values within one facet are alternatives. A facet with an
  // empty list restricts nothing.
  const refinements = Object.entries((query['refinements'] ?? {}) as Record<string, string[]>);
  // A facet is counted without its own choice, so that a second value can be added to it.
  const refined = (except?: string) =>
    records.filter((record) =>
      refinements.every(
        ([facet, values]) =>
          facet === except ||
          !values.length ||
          valuesOf(record, facet).some((value) => values.includes(value)),
      ),
    );
  // A record with several values counts once under each. The values a, b, a become a: 2, b: 1, as
  // repeated keys collapse.
  const count = (facet: string) => {
    const values = refined(facet).flatMap((record) => valuesOf(record, facet));
    return Object.fromEntries(
      values.map((value) => [value, values.filter((other) => other === value).length]),
    );
  };
  // Missing, zero or non-numeric sizes become 20.
  const size = Number(query['hitsPerPage']) || 20;
  // Pages count from 1, so page 2 of 20 starts at index 20.
  const start = (Number(query['page'] ?? 1) - 1) * size;
  // "description:10" gives 10 words. Without an entry the limit is Infinity, and the text stays
  // whole with no ellipsis.
  const longest = Number(valuesOf(query, 'attributesToSnippet')[0]?.split(':')[1] ?? Infinity);
  const snippetOf = (all: string[]) =>
    all.slice(0, longest).join(' ') + (all.length > longest ? text(query['snippetEllipsis']) : '');
  const found = refined();
  return {
    hits: found
      .slice(start, start + size)
      .map((hit) => ({ ...hit, snippet: snippetOf(hit.description.split(' ')) })),
    counts: Object.fromEntries(valuesOf(query, 'facets').map((facet) => [facet, count(facet)])),
    totalPages: Math.ceil(found.length / size),
  };
}

/** The outside hosts that the developers' test pages call. */
export const diagnosticRoutes: Routes = {
  /** Whether the backend runs, for a test page. */
  'GET /api/v1/status.json': () => ({ data: { status: 'ok' } }),
  /** Answers nothing, for a test page. */
  'GET /p/doNothing': () => ({ data: {} }),
  'GET /api/demo/dashboards/{name}': ({ params }) =>
    Reply.page(
      `<!doctype html><html lang="en"><title>Dashboard</title><h1>Dashboard: ${escapeHtml(params['name'])}</h1></html>`,
    ),
  'POST /api/demo/search/multi-search': ({ headers, body }) => {
    if (headers.authorization !== `Bearer ${SEARCH_KEY}`)
      throw new ApiError(403, 'WRONG_KEY', 'The search key is wrong.');
    return { results: readList(body['queries']).map(searchBrands) };
  },
};
