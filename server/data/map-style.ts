import { type Point, places } from './places';

/** Longitudes and latitudes in turn. */
const points = (...degrees: number[]) =>
  degrees.flatMap((longitude, at): Point[] => (at % 2 ? [] : [[longitude, degrees[at + 1] ?? 0]]));

// prettier-ignore
const land = [
  points(103.62, 1.3, 103.65, 1.38, 103.7, 1.44, 103.77, 1.45, 103.83, 1.47, 103.88, 1.42, 103.93, 1.39, 103.99, 1.385, 104.03, 1.35, 103.99, 1.315, 103.92, 1.3, 103.88, 1.285, 103.872, 1.272, 103.85, 1.264, 103.82, 1.26, 103.78, 1.275, 103.74, 1.3, 103.68, 1.29, 103.62, 1.3),
  points(103.935, 1.415, 103.96, 1.425, 103.995, 1.415, 103.98, 1.4, 103.955, 1.4, 103.935, 1.415),
];
// prettier-ignore
const water = [
  points(103.8543, 1.2868, 103.8556, 1.2885, 103.8605, 1.2887, 103.868, 1.2905, 103.8695, 1.287, 103.8615, 1.2868, 103.8588, 1.2858, 103.8574, 1.2826, 103.8558, 1.2808, 103.8538, 1.2826, 103.8543, 1.2868),
];
// prettier-ignore
const parks = [
  points(103.862, 1.286, 103.868, 1.285, 103.8705, 1.28, 103.864, 1.2765, 103.8608, 1.279, 103.862, 1.286),
  points(103.8435, 1.2965, 103.848, 1.2965, 103.8485, 1.292, 103.8445, 1.2925, 103.8435, 1.2965),
  points(103.813, 1.322, 103.818, 1.322, 103.819, 1.308, 103.814, 1.308, 103.813, 1.322),
  points(103.78, 1.41, 103.82, 1.39, 103.835, 1.345, 103.8, 1.34, 103.775, 1.36, 103.78, 1.41),
];
// prettier-ignore
const roads = [
  points(103.8565, 1.278, 103.859, 1.2818, 103.8604, 1.2852, 103.861, 1.29, 103.8583, 1.2949),
  points(103.8511, 1.2818, 103.8545, 1.2794, 103.8565, 1.278, 103.863, 1.274),
  points(103.8457, 1.2768, 103.8511, 1.2818, 103.8535, 1.2863, 103.8548, 1.2905, 103.8583, 1.2949),
  points(103.8583, 1.2949, 103.8748, 1.3039, 103.905, 1.3052, 103.9293, 1.3248, 103.9447, 1.3525),
  points(103.8443, 1.2834, 103.8465, 1.2906, 103.8554, 1.2995, 103.87, 1.312),
  points(103.8548, 1.2905, 103.8345, 1.3026, 103.8159, 1.3075, 103.7951, 1.3112),
  points(103.8511, 1.2818, 103.8443, 1.2834, 103.8272, 1.2863, 103.7951, 1.3112, 103.7645, 1.315, 103.7433, 1.3331),
  points(103.8457, 1.2768, 103.8222, 1.2664, 103.8043, 1.2774, 103.7645, 1.315),
  points(103.8465, 1.2906, 103.8438, 1.3201, 103.8483, 1.3323, 103.8488, 1.3502, 103.83, 1.42, 103.7861, 1.436),
  points(103.848, 1.302, 103.8513, 1.3059, 103.87, 1.335, 103.9, 1.38),
  points(103.7433, 1.3331, 103.8, 1.333, 103.8483, 1.3323, 103.9293, 1.335, 103.99, 1.35),
  points(103.859, 1.2818, 103.8636, 1.2785, 103.8705, 1.2795),
];

/** Side streets around every place that the search knows, so that a map shows something wherever it opens. */
const BLOCK = 0.0016;
const streets = places.flatMap(({ Geometry }) => {
  const [x = 0, y = 0] = Geometry.Point.map((degrees) => Math.round(degrees / BLOCK) * BLOCK);
  const reach = 5 * BLOCK;
  return [-4, -3, -2, -1, 0, 1, 2, 3, 4].flatMap((at) => [
    points(x + at * BLOCK, y - reach, x + at * BLOCK, y + reach),
    points(x - reach, y + at * BLOCK, x + reach, y + at * BLOCK),
  ]);
});

const source = (type: string, coordinates: unknown) => ({ type: 'geojson', data: { type, coordinates } });
const areas = (rings: Point[][]) =>
  source(
    'MultiPolygon',
    rings.map((ring) => [ring]),
  );
const fill = (id: string, color: string) => ({
  id,
  source: id,
  type: 'fill',
  paint: { 'fill-color': color },
});
const line = (id: string, color: string, width: number) => ({
  ...{ id, source: id, type: 'line', layout: { 'line-join': 'round', 'line-cap': 'round' } },
  paint: {
    'line-color': color,
    'line-width': ['interpolate', ['linear'], ['zoom'], 11, width / 8, 16, width],
  },
});

/** A sketch of Singapore that needs no tiles, fonts or pictures. */
export const mapStyle = {
  version: 8,
  sources: {
    land: areas(land),
    water: areas(water),
    parks: areas(parks),
    streets: source('MultiLineString', streets),
    roads: source('MultiLineString', roads),
  },
  layers: [
    { id: 'sea', type: 'background', paint: { 'background-color': '#b5d8ec' } },
    fill('land', '#ece9e2'),
    line('streets', '#ffffff', 6),
    fill('parks', '#c9e5c0'),
    fill('water', '#b5d8ec'),
    line('roads', '#fbdc94', 11),
  ],
};
