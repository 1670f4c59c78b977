/*
 * Answers with a map style and with places found by text or by position, where each route checks
 * the query's key before it reads the body or looks anything up.
 */
import { mapStyle } from '../data/map-style';
import { MAP_KEY } from '../data/place';
import { type Point, placesNamed, placesNear } from '../data/places';
import { ApiError, text, type ApiRequest, type Routes } from '../http';

function requireKey({ query }: ApiRequest): void {
  if (query.get('key') !== MAP_KEY) throw new ApiError(403, 'BAD_KEY', 'The map key is not valid.');
}

/**
 * Keeps the first six places in the order given, so the lookup has to put the best first; no
 * places give an empty `Results`.
 */
const results = (places: object[]) => ({ Results: places.slice(0, 6).map((Place) => ({ Place })) });

/** The demo plays the map and its address search. */
export const mapRoutes: Routes = {
  'GET /api/demo/map/maps/v0/maps/{name}/style-descriptor': (request) => {
    requireKey(request);
    return mapStyle;
  },
  'POST /api/demo/map/places/v0/indexes/{name}/search/text': (request) => {
    requireKey(request);
    return results(placesNamed(text(request.body['Text'])));
  },
  'POST /api/demo/map/places/v0/indexes/{name}/search/position': (request) => {
    requireKey(request);
    const position = request.body['Position'];
    // `Number.isFinite` converts nothing, so `["1", 2]` is refused; the cast to `Point` below
    // relies on this check.
    if (!Array.isArray(position) || position.length !== 2 || !position.every(Number.isFinite))
      throw new ApiError(400, 'BAD_POSITION', 'The position is not valid.');
    return results(placesNear(position as Point));
  },
};
