// npm run lint [-- FILE…]: style, format, import directions, types and texts; only style and format for given files.
import { pathToFileURL } from 'node:url';
import { run } from './run.mjs';

export const CHECKS = [
  ['style', 'eslint', ['.', '--cache', '--cache-location', '.angular/eslint']],
  ['imports', 'depcruise', ['src']],
  ['format', 'prettier', ['--check', '--log-level=warn', '.']],
  ['types', 'tsc', ['-p', 'tsconfig.node.json']],
  ['texts', 'texts.mjs', []],
];

/** Runs the checks side by side and prints what each has to say. */
export function lint(checks = CHECKS) {
  return Promise.all(
    checks.map(async ([name, tool, args]) => {
      const { ok, output } = await run(tool, args, { quiet: true });
      console.log(`${ok ? '✓' : '✗'} ${name}`);
      if (!ok) console.log(output);
      return ok;
    }),
  );
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  const files = process.argv.slice(2);
  const results = await lint(
    files.length
      ? [
          ['style', 'eslint', files],
          ['format', 'prettier', ['--check', '--log-level=warn', ...files]],
        ]
      : CHECKS,
  );
  process.exitCode = results.every(Boolean) ? 0 : 1;
}
