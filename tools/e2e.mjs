// npm run e2e [-- FILE or part of a test's name]: builds the app and tests it in the browser.
import { existsSync } from 'node:fs';
import { buildApp } from './build.mjs';
import { run } from './run.mjs';

const args = process.argv.slice(2).flatMap((arg) => {
  if (arg.startsWith('-') || existsSync(arg)) return [arg];
  const files = ['', '.phone', '.desktop'].map((screen) => `e2e/${arg}${screen}.spec.ts`).filter(existsSync);
  return files.length ? files : ['--grep', arg];
});
const { pages } = await buildApp();
const ok = pages && (await run('playwright', ['test', ...args], { env: { APP_DIR: pages } })).ok;
process.exitCode = ok ? 0 : 1;
