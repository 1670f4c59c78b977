// Checks the language files against each other and against the code.
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';

const root = join(import.meta.dirname, '..');
const FOLDER = join(root, 'public/assets/i18n');

/** Sections that settings have too: "app.tabs.home" is a text, "app.module" is not. */
const SHARED_SECTIONS = ['app', 'brand', 'crm', 'form', 'menu', 'payments', 'pos', 'store'];
const QUOTED = /['"`]([a-z][\w-]*(?:\.[\w&/-]+)*\.?)(['"`]|\$\{)/g;
const TRANSLATED = /(?<=\binstant\(\s*)['"]([\w.&/-]+)['"]|['"](\w[\w.&/ -]*)['"](?=\s*\|\s*translate\b)/g;

/**
 * The texts of a language by their whole keys.
 * @param {object} tree
 * @param {string} [path]
 * @returns {[string, string][]}
 */
function flatten(tree, path = '') {
  return Object.entries(tree).flatMap(([name, value]) =>
    typeof value === 'object' ? flatten(value, `${path}${name}.`) : [[path + name, String(value)]],
  );
}

const languages = readdirSync(FOLDER).map((file) => ({
  name: file.replace('.json', ''),
  texts: new Map(flatten(JSON.parse(readFileSync(join(FOLDER, file), 'utf8')))),
}));
const keys = new Set(languages.flatMap(({ texts }) => [...texts.keys()]));
const sections = new Set(
  [...keys].flatMap((key) => [...key.matchAll(/\./g)].map((dot) => key.slice(0, dot.index))),
);

/** Keys in the code with their files, and the beginnings of keys that are put together while running. */
const used = new Map();
const beginnings = new Set();

for (const folder of ['src', 'server'])
  for (const entry of readdirSync(join(root, folder), { recursive: true, withFileTypes: true })) {
    if (!entry.isFile() || !/(?<!\.spec)\.(ts|html)$/.test(entry.name)) continue;
    const path = join(entry.parentPath, entry.name);
    const code = readFileSync(path, 'utf8');
    for (const [, key = '', end] of code.matchAll(QUOTED)) {
      if (!key.includes('.')) continue;
      if (key.endsWith('.') || end === '${') beginnings.add(key);
      else if (sections.has(key)) beginnings.add(`${key}.`);
      else used.set(key, relative(root, path));
    }
    for (const [, called, piped] of code.matchAll(TRANSLATED))
      used.set(called ?? piped, relative(root, path));
  }

/** @param {string} key */
function isText(key) {
  const [section = '', part] = key.split('.');
  return keys.has(key) || sections.has(SHARED_SECTIONS.includes(section) ? `${section}.${part}` : section);
}

/** @param {string | undefined} text */
function placeholders(text = '') {
  const names = [...text.matchAll(/\{\{\s*(\w+)\s*\}\}/g)].map(([, name]) => name);
  return names.sort().join();
}

const english = languages.find(({ name }) => name === 'en')?.texts;
const faults = [...used]
  .filter(([key]) => isText(key) && !keys.has(key))
  .map(([key, file]) => `${key}: used in ${file}, but no language has it`);

for (const key of [...keys].sort()) {
  const isUsed = used.has(key) || [...beginnings].some((beginning) => key.startsWith(beginning));
  if (!isUsed) faults.push(`${key}: nobody uses it`);

  // A text that is empty everywhere is there for brands to fill.
  const isEmpty = languages.every(({ texts }) => texts.get(key) === '');
  const lacking = isEmpty ? [] : languages.filter(({ texts }) => !texts.get(key));
  if (lacking.length) faults.push(`${key}: missing in ${lacking.map(({ name }) => name).join(', ')}`);

  const wanted = placeholders(english?.get(key));
  const others = languages.filter(({ texts }) => texts.get(key) && placeholders(texts.get(key)) !== wanted);
  if (others.length)
    faults.push(`${key}: other placeholders than in English in ${others.map(({ name }) => name).join(', ')}`);
}

for (const fault of faults) console.log(fault);
process.exitCode = faults.length ? 1 : 0;
