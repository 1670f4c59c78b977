// Joins the small files of a build that always load together. A guest then gets the menu with two requests instead of forty, and a
// seventh less to download: small files compress badly.
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

/** The page that most visits start with: what it needs beside the first download becomes one file. */
const MENU = ['byod.routes.ts', 'order-page.component.ts'];
/** What it loads as soon as the guest sees it becomes another. */
const MENU_ACTIONS = ['menu-actions.ts', 'byod.module.ts'];

/**
 * @param {string} folder with the pages in `browser` and the build's `stats.json`
 */
export async function joinChunks(folder) {
  const pages = join(folder, 'browser');
  const stats = join(folder, 'stats.json');
  /** @type {Record<string, { entryPoint?: string, imports: { path: string, kind: string }[] }>} */
  const files = JSON.parse(readFileSync(stats, 'utf8')).outputs;
  const fileOf = (source) =>
    Object.keys(files).find((name) => files[name].entryPoint?.endsWith(`/${source}`));
  const main = fileOf('main.ts');
  if (!main) throw new Error('The build has no main file');

  const first = loadedWith([main], files);
  const menu = loadedWith(MENU.map(fileOf), files);
  const actions = loadedWith(MENU_ACTIONS.map(fileOf), files);
  const used = new Set();
  const bundle = await rolldown({
    input: main,
    checks: { pluginTimings: false },
    preserveEntrySignatures: false,
    plugins: [
      {
        name: 'built-files',
        resolveId: (source) => source.replace('./', ''),
        load: (name) => {
          used.add(name);
          return readFileSync(join(pages, name), 'utf8');
        },
      },
    ],
  });
  const { output } = await bundle.generate({
    minify: { mangle: true, compress: true },
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    hashCharacters: 'base36',
    codeSplitting: {
      includeDependenciesRecursively: false,
      groups: [
        { name: 'menu', test: (name) => menu.has(name) && !first.has(name) },
        { name: 'actions', test: (name) => actions.has(name) && !menu.has(name) && !first.has(name) },
      ],
    },
  });
  await bundle.close();

  for (const name of used) rmSync(join(pages, name));
  const chunks = output.filter((file) => file.type === 'chunk');
  // Web servers know files that never change by a hash in capitals.
  const named = (text) =>
    text.replace(/(main|chunk)-[0-9a-z]{8}\.js/g, (name) =>
      chunks.some(({ fileName }) => fileName === name) ? finalName(name) : name,
    );
  for (const { fileName, code } of chunks) writeFileSync(join(pages, finalName(fileName)), named(code));

  const entry = chunks.find(({ isEntry }) => isEntry);
  const index = join(pages, 'index.html');
  const html = readFileSync(index, 'utf8').replace(/<link rel="modulepreload"[^>]*>/g, '');
  writeFileSync(index, html.replace(main, finalName(entry.fileName)));
  rmSync(stats);
}

/** These files and all that they import at once. */
function loadedWith(names, files, found = new Set()) {
  for (const name of names) {
    if (!files[name] || found.has(name)) continue;
    found.add(name);
    const imports = files[name].imports.filter(({ kind }) => kind === 'import-statement');
    loadedWith(
      imports.map(({ path }) => path),
      files,
      found,
    );
  }
  return found;
}

function finalName(name) {
  return name.replace(/[0-9a-z]{8}(?=\.js$)/, (hash) => hash.toUpperCase());
}
