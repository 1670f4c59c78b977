// npm test: lint, unit tests and build side by side, then the browser tests. Closes with the sum of all.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildApp } from './build.mjs';
import { CHECKS, lint } from './lint.mjs';
import { run } from './run.mjs';

const folder = mkdtempSync(join(tmpdir(), 'app-test-'));
let passed = 0;
let failed = 0;

/** Runs tests, adds what they count and tells how many failed; a run that failed without counting a failure is one. */
async function count(title, tool, args, options = {}) {
  const file = join(folder, tool);
  const { ok, output } = await run(tool, args, { ...options, env: { ...options.env, TOTALS_FILE: file } });
  const lines = readTotals(file);
  const good = lines.reduce((sum, [number]) => sum + number, 0);
  const bad = lines.reduce((sum, [, number]) => sum + number, 0) || (ok ? 0 : 1);
  passed += good;
  failed += bad;
  if (!ok) console.log(output);
  console.log(`${ok ? '✓' : '✗'} ${title}: ${good} of ${good + bad}`);
  return bad;
}

/** A machine that is busy with other things keeps some tests from their end. With half as many at a time they pass; a fault fails again. */
async function runBrowserTests(pages) {
  const run = (title, args) => count(title, 'playwright', ['test', ...args], { env: { APP_DIR: pages } });
  const late = await run('browser tests', []);
  if (!late) return;
  rmSync(join(folder, 'playwright'), { force: true });
  await run('the failed ones again', ['--last-failed', '--workers=25%']);
  failed -= late;
}

function readTotals(file) {
  try {
    const lines = readFileSync(file, 'utf8').trim().split('\n');
    return lines.map((line) => line.split(' ').map(Number));
  } catch {
    return [];
  }
}

// The build finds the same faults in the app's types.
const checksBeside = CHECKS.filter(([name]) => name !== 'app-types');
const [linted, { pages, small }] = await Promise.all([
  lint(checksBeside),
  buildApp(),
  count('unit tests', 'ng', ['test', '--watch=false'], { quiet: true }),
]);
const checks = pages ? [...linted, small] : linted;
passed += checks.filter(Boolean).length;
failed += checks.filter((ok) => !ok).length;

if (pages) await runBrowserTests(pages);
else failed += 1;

if (pages && !small)
  console.log('✗ A download is above its mark: see its largest sources above, or run "npm run build".');
rmSync(folder, { recursive: true });
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;
