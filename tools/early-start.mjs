// Makes the first script of the page: the start hooks, and the app's first requests (src/app/core/start/early-start.ts).
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';
import { readEdition } from './edition.mjs';
import { writeMap } from './script-maps.mjs';

export const HOOKS = 'start-hooks.js';
const CORE = join(import.meta.dirname, '../src/app/core');

/**
 * Under a name with a hash the script needs no revalidation, which would hold up the app. The plain hooks stay for other pages.
 * @param {string} folder of the built pages
 * @param {{ pages: Record<string, string[]>, others: string[], dishes: string[], links: string[] }} scripts as in `BuiltFiles`
 * @param {{ files: string[], pages: [pattern: string, places: number[]][] }} table
 * @param {string} [editionName]
 * @returns {Promise<string>} the name of the script
 */
export async function buildEarlyStart(folder, scripts, table, editionName) {
  const font = readdirSync(join(folder, 'media')).find((name) => name.startsWith('own-icons-'));
  if (!font) throw new Error('The build has no icon font');
  const files = {
    ...scripts,
    pages: Object.fromEntries(
      Object.entries(scripts.pages).map(([path, names]) => [path, [...names, `media/${font}`]]),
    ),
    table: writeHashed(folder, 'page-files.json', JSON.stringify(table)),
    languages: readdirSync(join(folder, 'assets/i18n')).map((name) => name.replace('.json', '')),
  };
  const { brandId, hosts } = await readEdition(editionName);
  const { authentication, authenticationTest, systemConfiguration, api, apiTest } = hosts;
  const backends = { authentication, authenticationTest, systemConfiguration, api, apiTest };
  const sources = {
    // Whatever comes later, scripts of others too, finds a clean address. The hooks' lines keep their numbers, for the script's map.
    [HOOKS]: [
      importOf('takeAddressKeys', 'storage/address-keys.ts'),
      importOf('startEarly', 'start/early-start.ts'),
      'takeAddressKeys();',
      readFileSync(join(folder, HOOKS), 'utf8'),
      `startEarly(${JSON.stringify(files)});`,
    ].join(' '),
    // Importing anything else of the framework fails the build.
    '@angular/core': 'export const isDevMode = () => false;',
    // The whole record would weigh as much as all the rest.
    edition: `export const edition = ${JSON.stringify({ brandId, hosts: backends })};`,
  };
  const bundle = await rolldown({
    input: HOOKS,
    checks: { pluginTimings: false },
    transform: { target: 'es2020' },
    plugins: [
      {
        name: 'early-sources',
        resolveId: (source) => (source in sources ? source : source.endsWith('/edition') ? 'edition' : null),
        load: (name) => sources[name],
      },
    ],
  });
  const [{ code, map }] = (await bundle.generate({ format: 'iife', minify: true, sourcemap: 'hidden' }))
    .output;
  await bundle.close();
  const name = writeHashed(folder, HOOKS, code);
  writeMap(folder, name, map);
  return name;
}

const importOf = (name, file) => `import { ${name} } from ${JSON.stringify(join(CORE, file))};`;

function writeHashed(folder, name, text) {
  const hash = createHash('sha256').update(text).digest('hex').slice(0, 8).toUpperCase();
  const hashed = name.replace('.', `-${hash}.`);
  writeFileSync(join(folder, hashed), text);
  return hashed;
}
