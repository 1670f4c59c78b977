import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';

const FOLDER = new URL('../node_modules/@lobehub/fluent-emoji-3d/assets/', import.meta.url);
const PATH =
  /^\/pictures\/(?<ground>[0-9a-f]{6})\/(?<shape>square|wide)\/(?<names>[0-9a-f-]+(?:\+[0-9a-f-]+)*)\.svg$/;

const SHAPES = { square: { width: 400, height: 400 }, wide: { width: 1200, height: 500 } };
export type Shape = keyof typeof SHAPES;

/** The address of a picture: one or more emoji on a soft ground of the given colour. */
export function picture(emoji: string, ground: string, shape: Shape = 'square') {
  const names = [...new Intl.Segmenter().segment(emoji)].map(({ segment }) =>
    [...segment].map((char) => (char.codePointAt(0) ?? 0).toString(16)).join('-'),
  );
  return { url: `/pictures/${ground}/${shape}/${names.join('+')}.svg`, ...SHAPES[shape] };
}

async function draw(ground: string, shape: Shape, names: string[]): Promise<string> {
  const { width, height } = SHAPES[shape];
  const size = shape === 'square' ? 264 : 250;
  const step = width / (names.length + 1);
  const images = await Promise.all(
    names.map(async (name, at) => {
      const data = (await readFile(new URL(`${name}.webp`, FOLDER))).toString('base64');
      const x = Math.round(step * (at + 1) - size / 2);
      const y = Math.round((height - size) / 2 + (names.length > 1 ? (at % 2 ? 26 : -26) : 0));
      return (
        `<ellipse cx="${x + size / 2}" cy="${y + size * 0.97}" rx="${size * 0.36}" ry="${size * 0.06}" fill="#000" opacity=".1"/>` +
        `<image href="data:image/webp;base64,${data}" x="${x}" y="${y}" width="${size}" height="${size}"/>`
      );
    }),
  );
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">` +
    `<defs><radialGradient id="g" cx=".5" cy=".42" r=".75"><stop offset="0" stop-color="#fff" stop-opacity=".75"/>` +
    `<stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient></defs>` +
    `<rect width="100%" height="100%" fill="#${ground}"/><rect width="100%" height="100%" fill="url(#g)"/>` +
    `${images.join('')}</svg>`
  );
}

const drawn = new Map<string, Promise<string>>();

export async function sendPicture(response: ServerResponse, path: string): Promise<void> {
  const { ground = '', shape = 'square', names = '' } = PATH.exec(path)?.groups ?? {};
  let svg = drawn.get(path);
  if (ground && !svg) {
    svg = draw(ground, shape as Shape, names.split('+'));
    drawn.set(path, svg);
    svg.catch(() => drawn.delete(path));
  }
  const body = await svg?.catch(() => undefined);
  if (!body) {
    response.writeHead(404, { 'content-type': 'text/plain' }).end('No such picture');
    return;
  }
  response
    .writeHead(200, { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' })
    .end(body);
}
