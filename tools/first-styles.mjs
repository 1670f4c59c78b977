// Two of three rules in the style sheet are for pages that come later. This step of the build gives the page a small sheet with the others,
// and has the code of later pages wait for the whole one: src/app/root/all-styles.ts loads it.
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import postcss from 'postcss';
import { wrap } from './patient-blocks.mjs';

/**
 * @param {string} folder of the built pages
 * @param {string[]} scripts of the first pages
 * @returns {string} the name of the whole style sheet
 */
export function splitStyles(folder, scripts) {
  const index = join(folder, 'index.html');
  const html = readFileSync(index, 'utf8');
  const name = /styles-\w+\.css/.exec(html)?.[0];
  if (!name) throw new Error('The page has no style sheet');
  const code = scripts.map((script) => readFileSync(join(folder, script), 'utf8')).join('\n');
  const styles = rulesFor(html + code, readFileSync(join(folder, name), 'utf8'));
  const hash = createHash('sha256').update(styles).digest('hex').slice(0, 8).toUpperCase();
  writeFileSync(join(folder, `first-${hash}.css`), styles);
  writeFileSync(index, html.replace(`href="${name}"`, `href="first-${hash}.css" data-all="${name}"`));
  return name;
}

/** Rules without a class stay, and those whose classes all stand somewhere in the code. */
function rulesFor(code, styles) {
  const root = postcss.parse(styles);
  root.walkRules((rule) => {
    const selectors = rule.selectors.filter((selector) =>
      classesOf(selector).every((name) => code.includes(name)),
    );
    if (selectors.length) rule.selectors = selectors;
    else rule.remove();
  });
  while (removeUnused(root, code));
  return root.toString();
}

function classesOf(selector) {
  const names = selector.replace(/:not\([^)]*\)/g, '').matchAll(/\.((?:\\.|[\w-])+)/g);
  return Array.from(names, ([, name]) => name.replaceAll('\\', ''));
}

/** A value may go with the last rule that reads it, and take others along. */
function removeUnused(root, code) {
  const read = new Set(`${root} ${code}`.match(/(?<=var\()--[\w-]+/g));
  const isUnused = (name) => !read.has(name) && !code.includes(name);
  let count = 0;
  root.walk((node) => {
    const isEmpty = node.nodes?.length === 0;
    const isIdle = isUnused(node.type === 'decl' ? node.prop : node.params);
    const isValue = node.prop?.startsWith('--') || node.name === 'property';
    if (!isEmpty && !(isValue && isIdle)) return;
    node.remove();
    count++;
  });
  return count;
}

/**
 * Has each download with components wait for the whole style sheet.
 * @param {(name: string) => boolean} draws whether a file brings components along that the first pages lack
 * @returns {import('rolldown').Plugin}
 */
export function styledImports(draws) {
  return {
    name: 'styled-imports',
    transform(code) {
      if (!code.includes('import(')) return undefined;
      const imports = importsIn(this.parse(code)).filter(({ source }) =>
        draws(source.value?.replace('./', '')),
      );
      return wrap(code, imports, 'globalThis.withStyles(');
    },
  };
}

function importsIn(node, found = []) {
  if (node.type === 'ImportExpression') found.push(node);
  for (const child of Object.values(node)) if (child && typeof child === 'object') importsIn(child, found);
  return found;
}
