// npm run where -- chunk-GG8FOTWK.js:3:52114: names the file and line of a place in a built script. It also takes a whole stack, or several.
import { existsSync, readFileSync, readdirSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { MAPS } from './script-maps.mjs';

const PLACE = /(?:https?:[^\s()]*\/)?([\w-]+-[A-Z0-9]{8}\.js):(\d+):(\d+)/g;

const files = existsSync(MAPS) ? readdirSync(MAPS, { recursive: true }).map(String) : [];
const stack = process.argv.slice(2).join(' ') || (await text(process.stdin));
console.log(
  stack.replace(PLACE, (place, script, line, column) => {
    const file = files.find((name) => name.endsWith(`${script}.map`));
    if (!file) return `${place} (its build has left no maps here)`;
    const map = new SourceMap(JSON.parse(readFileSync(join(MAPS, file), 'utf8')));
    const { originalSource, originalLine } = map.findEntry(line - 1, column - 1);
    return originalSource ? `${originalSource.replace(/^(?:\.\.\/)+/, '')}:${originalLine + 1}` : place;
  }),
);
