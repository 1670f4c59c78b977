// npm run lint [-- NAME or FILE…]: all checks, those with a name such as "imports", or style and format of some files.
import { pathToFileURL } from 'node:url';
import { run } from './run.mjs';

const PRETTIER = ['--check', '--log-level=warn', '--cache', '--cache-location=.angular/prettier'];

export const CHECKS = [
  ['style', 'eslint', ['.', '--cache', '--cache-location', '.angular/eslint']],
  ['imports', 'depcruise', ['src']],
  ['format', 'prettier', [...PRETTIER, '.']],
  ['app-types', 'ngc', ['-p', 'tsconfig.app.json', '--noEmit']],
  ['tool-types', 'tsc', ['-p', 'tsconfig.node.json']],
  ['leftovers', 'leftovers.mjs', []],
  ['texts', 'texts.mjs', []],
  ['docs', 'docs.mjs', ['--check']],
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
  const args = process.argv.slice(2);
  const named = CHECKS.filter(([name]) => args.includes(name));
  const ofFiles = [
    // Texts and pages have no style to check; a path that isn't there fails the other one.
    ['style', 'eslint', ['--no-error-on-unmatched-pattern', ...args]],
    ['format', 'prettier', ['--check', '--log-level=warn', ...args]],
  ];
  const results = await lint(args.length ? (named.length ? named : ofFiles) : CHECKS);
  process.exitCode = results.every(Boolean) ? 0 : 1;
}
