// An error from a guest's phone names a place in a built script. The script's map leads back to file and line: see where.mjs.
import { cpSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** The maps of all builds that `npm run build` has made here, by the builds' names. */
export const MAPS = join(import.meta.dirname, '../dist/maps');

/**
 * Lays a script's map beside the pages, where no web server finds it.
 * @param {string} pages
 * @param {string} name of the script
 * @param {{ sources: string[], mappings: string } | null} map none for a script that only imports others
 * @param {string} [hint] a line that was put first
 */
export function writeMap(pages, name, map, hint) {
  if (!map) return;
  const folder = join(pages, '../maps');
  mkdirSync(folder, { recursive: true });
  const { sources, mappings } = map;
  const text = JSON.stringify({ version: 3, sources, names: [], mappings: hint ? `;${mappings}` : mappings });
  writeFileSync(join(folder, `${name}.map`), text);
}

/** The next build clears its own folder, but phones run this one for days. */
export function keepMaps(pages, buildName) {
  cpSync(join(pages, '../maps'), join(MAPS, buildName.replace(' ', '-')), { recursive: true });
}
