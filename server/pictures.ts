/*
 * Draws the menu's pictures on request, as SVG files made of emoji on a coloured ground. `picture`
 * writes everything the drawing needs into the address, and `sendPicture` reads it back, so no
 * list of pictures is kept. Finished drawings stay in memory by path, next to the fixed logo; the
 * film is read from disk each time.
 */
import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';

const FOLDER = new URL('../node_modules/@lobehub/fluent-emoji-3d/assets/', import.meta.url);
/**
 * Has to match what `picture` writes: a ground of six lowercase hex digits without "#", and a
 * shape from `SHAPES`. A new shape must be added in both places. The names allow no dot or slash,
 * so they can't lead out of the emoji folder.
 */
const ADDRESS =
  /^\/pictures\/(?<ground>[0-9a-f]{6})\/(?<shape>square|card|wide|banner|strip|double|slide|screen|poster)\/(?<names>[0-9a-f+-]+)\.svg$/;

const SHAPES = {
  square: { width: 400, height: 400 },
  card: { width: 400, height: 300 },
  wide: { width: 1200, height: 500 },
  banner: { width: 1170, height: 400 },
  strip: { width: 1600, height: 260 },
  double: { width: 1200, height: 600 },
  slide: { width: 1296, height: 600 },
  screen: { width: 1200, height: 675 },
  poster: { width: 450, height: 700 },
};
export type Shape = keyof typeof SHAPES;

/** The group's name in white on its colour, to stand on any ground. */
export const logo = { url: '/pictures/logo.svg', width: 160, height: 88 };
const LOGO =
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 88" width="160" height="88" fill="#fff" text-anchor="middle">` +
  `<rect width="160" height="88" rx="12" fill="#c0392b"/>` +
  `<text x="80" y="52" font-family="Georgia, 'Liberation Serif', serif" font-size="46" font-weight="700" textLength="136">Forkly</text>` +
  `<text x="80" y="75" font-family="Helvetica, Arial, sans-serif" font-size="16" textLength="132">KITCHEN</text></svg>`;

/** A bowl of noodles that steams for three seconds. */
export const film = { url: '/pictures/ramen.webm' };
const FILM = new URL('data/ramen.webm', import.meta.url);

interface Place {
  x: number;
  y: number;
  size: number;
}

/** The address of a picture: emoji on a soft ground of the given colour. On a square and a card the second one is a garnish. */
export function picture(emoji: string, ground: string, shape: Shape = 'square') {
  // The segmenter keeps an emoji of several code points together, and these are joined by hyphens:
  // a bowl of noodles gives "1f35c", a man cook "1f468-200d-1f373". A plus sign then separates one
  // emoji from the next.
  const names = [...new Intl.Segmenter().segment(emoji)].map(({ segment }) =>
    [...segment].map((char) => (char.codePointAt(0) ?? 0).toString(16)).join('-'),
  );
  return { url: `/pictures/${ground}/${shape}/${names.join('+')}.svg`, ...SHAPES[shape] };
}

/**
 * Gives the centre and size of each emoji. The fixed layouts can return more places than `count`;
 * `draw` cuts off the rest.
 */
function placesOf(shape: Shape, count: number): Place[] {
  // A single emoji stands in the middle at 300. With a garnish it shrinks to 270 and moves left,
  // to leave room at the lower right.
  if (shape === 'square')
    return [
      { x: count > 1 ? 182 : 200, y: 192, size: count > 1 ? 270 : 300 },
      { x: 310, y: 285, size: 130 },
    ];
  if (shape === 'card')
    return [
      { x: count > 1 ? 186 : 200, y: 142, size: count > 1 ? 215 : 235 },
      { x: 292, y: 214, size: 100 },
    ];
  if (shape === 'poster')
    return [
      { x: 225, y: 260, size: 300 },
      { x: 135, y: 530, size: 150 },
      { x: 315, y: 530, size: 150 },
    ];
  // The row is centred: three emoji on a strip 1600 wide stand at 605, 800 and 995, however wide
  // the screen that shows it.
  const { width, height } = SHAPES[shape];
  // Phones show the middle of a strip: three emoji.
  if (shape === 'strip')
    return Array.from({ length: count }, (_, at) => ({
      x: width / 2 + 195 * (at - (count - 1) / 2),
      y: height / 2,
      size: at % 2 ? 140 : 165,
    }));
  // Equal gaps, the edges included: three emoji on a width of 1200 stand at 300, 600 and 900.
  // Every second one is smaller and lower.
  const step = width / (count + 1);
  return Array.from({ length: count }, (_, at) => ({
    x: step * (at + 1),
    y: height / 2 + (at % 2 ? 24 : -12),
    size: at % 2 ? 250 : 310,
  }));
}

async function drawOne(name: string, { x, y, size }: Place): Promise<string> {
  // The image goes inside the SVG as base64, because an SVG shown through an `img` element can't
  // load other files.
  const data = (await readFile(new URL(`${name}.webp`, FOLDER))).toString('base64');
  // The shadow comes first so that it lies under the emoji. At size 300 its centre is 141 below
  // the emoji's.
  return (
    `<ellipse cx="${x}" cy="${y + size * 0.47}" rx="${size * 0.38}" ry="${size * 0.07}" fill="#3b2a1a" opacity=".12"/>` +
    `<image href="data:image/webp;base64,${data}" x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}"/>`
  );
}

async function draw(ground: string, shape: Shape, names: string[]): Promise<string> {
  const { width, height } = SHAPES[shape];
  const places = placesOf(shape, names.length);
  // Names beyond the places of a fixed layout aren't drawn: a square shows two at most, a poster
  // three.
  const images = await Promise.all(
    places.slice(0, names.length).map((place, at) => drawOne(names[at] ?? '', place)),
  );
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">` +
    `<radialGradient id="g" cx=".5" cy=".4" r=".8"><stop stop-color="#fff" stop-opacity=".8"/>` +
    `<stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>` +
    `<rect width="100%" height="100%" fill="#${ground}"/><rect width="100%" height="100%" fill="url(#g)"/>` +
    `${images.join('')}</svg>`
  );
}

/**
 * Holds promises, not texts, so requests that come while a picture is being drawn wait for the
 * same drawing. The logo is put in beforehand, as its path doesn't fit `ADDRESS`.
 */
const drawn = new Map([[logo.url, Promise.resolve(LOGO)]]);

export async function sendPicture(response: ServerResponse, path: string): Promise<void> {
  if (path === film.url) {
    response.writeHead(200, { 'content-type': 'video/webm', 'cache-control': 'public, max-age=86400' });
    response.end(await readFile(FILM));
    return;
  }
  const { ground, shape, names } = ADDRESS.exec(path)?.groups ?? {};
  let svg = drawn.get(path);
  if (ground && names && !svg) {
    svg = draw(ground, shape as Shape, names.split('+'));
    drawn.set(path, svg);
    // A failed drawing is forgotten, so the next request tries again instead of getting the stored
    // failure.
    svg.catch(() => drawn.delete(path));
  }
  // An address that doesn't fit and an emoji without a file both leave this undefined, and both
  // end as a 404.
  const body = await svg?.catch(() => undefined);
  if (!body) {
    response.writeHead(404, { 'content-type': 'text/plain' }).end('No such picture');
    return;
  }
  response
    .writeHead(200, { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' })
    .end(body);
}
