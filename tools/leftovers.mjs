// Finds files, exports, packages and class members that nothing uses. What stays all the same stands in knip.json.
import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import ts from 'typescript';
import { run } from './run.mjs';

const root = join(import.meta.dirname, '..');

/** Names of members that occur nowhere but where they are declared. Templates count as use, tests don't. */
function unusedMembers() {
  const folder = join(root, 'src');
  const files = readdirSync(folder, { recursive: true }).map(String);
  const counts = new Map();
  const members = [];
  for (const file of files.filter((each) => /\.(ts|html)$/.test(each))) {
    if (/\.spec\.ts$|^testing/.test(file)) continue;
    const text = readFileSync(join(folder, file), 'utf8');
    for (const [word] of text.matchAll(/[$\w]+/g)) counts.set(word, (counts.get(word) ?? 0) + 1);
    if (!file.endsWith('.ts')) continue;
    /** @param {ts.Node} node */
    const collect = (node) => {
      if (ts.isClassLike(node))
        for (const { name } of node.members)
          if (name && ts.isIdentifier(name)) members.push({ name: name.text, file });
      ts.forEachChild(node, collect);
    };
    collect(ts.createSourceFile(file, text, ts.ScriptTarget.Latest));
  }
  return members.filter(({ name }) => counts.get(name) === 1);
}

/** @type {{ ignoreMembers: string[] }} */
const { ignoreMembers } = JSON.parse(readFileSync(join(root, 'knip.json'), 'utf8'));
const leftovers = unusedMembers().filter(({ name }) => !ignoreMembers.includes(name));
for (const { name, file } of leftovers) console.log(`Nothing uses ${name} of src/${file}`);

const { ok, output } = await run('knip', ['--no-progress'], { quiet: true });
if (!ok) console.log(output);
process.exitCode = ok && !leftovers.length ? 0 : 1;
