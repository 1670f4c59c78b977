// npm run build: builds the app for production, unless the last build in the folder was made from the same files.
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { joinChunks } from './join-chunks.mjs';
import { run } from './run.mjs';

const root = join(import.meta.dirname, '..');
const SOURCES = [
  ...['src', 'public', 'angular.json', 'tsconfig.json', 'tsconfig.app.json', 'package-lock.json'],
  'tools/join-chunks.mjs',
];

function fingerprint() {
  const hash = createHash('sha256');
  for (const source of SOURCES) {
    const path = join(root, source);
    const files = statSync(path).isDirectory()
      ? readdirSync(path, { recursive: true, withFileTypes: true })
          .filter((entry) => entry.isFile())
          .map((entry) => join(entry.parentPath, entry.name))
          .sort()
      : [path];
    for (const file of files) hash.update(`${file}\0`).update(readFileSync(file));
  }
  return hash.digest('hex');
}

/**
 * @param {string} folder
 * @returns {Promise<string | undefined>} the folder with the built pages; nothing when the build failed
 */
export async function buildApp(folder) {
  const pages = join(root, folder, 'browser');
  const stamp = join(root, folder, 'built-from');
  const sources = fingerprint();
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return pages;
  const { ok } = await run('ng', ['build', '--stats-json', `--output-path=${folder}`]);
  if (!ok) return undefined;
  await joinChunks(join(root, folder));
  writeFileSync(stamp, sources);
  return pages;
}

if (process.argv[1] === import.meta.filename) {
  const pages = await buildApp('dist/app');
  if (pages) console.log(`The app is in ${pages}`);
  else process.exitCode = 1;
}
