// npm run unit [-- FILE, FOLDER or part of a test's name]
import { existsSync, statSync } from 'node:fs';
import { run } from './run.mjs';

const args = process.argv.slice(2).flatMap((arg) => {
  if (arg.startsWith('-')) return [arg];
  if (!existsSync(arg)) return [`--filter=${arg}`];
  return [`--include=${statSync(arg).isDirectory() ? `${arg.replace(/\/$/, '')}/**/*.spec.ts` : arg}`];
});
const { ok } = await run('ng', ['test', '--watch=false', ...args]);
process.exitCode = ok ? 0 : 1;
