// Angular asks for the code of a `@defer` block once: after one failure the block stays empty until the page is loaded again. This step
// of the build hands those downloads to `LateCode`, which tells the guest and tries until the code is there.

import MagicString from 'magic-string';

/** A block's dependencies are compiled to `() => [import(…).then(…), …]`. */
const isListOfLoads = ({ type, params, body }) =>
  type === 'ArrowFunctionExpression' && !params.length && body.type === 'ArrayExpression';
const isLoad = (node) => node?.type === 'CallExpression' && node.callee.object?.type === 'ImportExpression';

function loadsIn(node, found = []) {
  if (isListOfLoads(node)) found.push(...node.body.elements.filter(isLoad));
  for (const child of Object.values(node)) if (child && typeof child === 'object') loadsIn(child, found);
  return found;
}

/**
 * Hands some parts of a script to a function, and tells the script's map what has moved.
 * @param {string} code
 * @param {{ start: number, end: number }[]} parts
 * @param {string} opening
 */
export function wrap(code, parts, opening) {
  const text = new MagicString(code);
  for (const { start, end } of parts) text.appendLeft(start, opening).appendLeft(end, ')');
  return { code: text.toString(), map: text.generateMap({ hires: 'boundary' }) };
}

/** @returns {import('rolldown').Plugin} */
export function patientBlocks() {
  let count = 0;
  return {
    name: 'patient-blocks',
    transform(code) {
      if (!code.includes('import(')) return undefined;
      const loads = loadsIn(this.parse(code));
      count += loads.length;
      return wrap(code, loads, 'globalThis.loadBlock(()=>');
    },
    buildEnd(error) {
      if (!error && !count) throw new Error('No @defer block was found: has their compiled form changed?');
    },
  };
}
