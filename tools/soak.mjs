// npm run soak -- --visits N --seed S [--only 7,12] [--workers 4]: guests order on bad days, and the ledger is held against the app.
import { parseArgs } from 'node:util';
import { buildApp } from './build.mjs';
import { run } from './run.mjs';

const { visits, seed, only, workers } = parseArgs({
  options: {
    visits: { type: 'string', default: '40' },
    seed: { type: 'string', default: '1' },
    only: { type: 'string' },
    workers: { type: 'string', default: '50%' },
  },
}).values;
const chosen = only?.split(',').map(Number);

const { pages } = await buildApp();
const args = [
  ...['test', 'e2e/soak', '--project=phone', `--workers=${workers}`, '--retries=0'],
  '--reporter=./tools/soak-reporter.mjs,list',
  ...(chosen ? ['--grep', `bad day (${chosen.join('|')}):`] : []),
];
const env = { SOAK_SEED: seed, SOAK_VISITS: chosen ? String(Math.max(...chosen)) : visits };
const ok = pages && (await run('playwright', args, { env: { ...env, APP_DIR: pages } })).ok;
process.exitCode = ok ? 0 : 1;
