import { tsImport } from 'tsx/esm/api';

/**
 * @param {string} [name] of a file in editions/; none for the demo
 * @returns {Promise<import('../src/app/core/config/edition').Edition>}
 */
export async function readEdition(name) {
  const file = name ? `../editions/${name}.ts` : '../src/app/core/config/edition.ts';
  return (await tsImport(file, import.meta.url)).edition;
}

/**
 * The builder's arguments for an edition; the demo needs none.
 * @param {string} [name]
 */
export async function editionArgs(name) {
  if (!name) return [];
  const { payment, ...edition } = await readEdition(name);
  const define = (constant, value) => `--define=${constant}=${JSON.stringify(value)}`;
  return [define('OWN_EDITION', edition), define('OWN_GATEWAYS', payment)];
}
