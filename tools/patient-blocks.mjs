// Angular asks for the code of a `@defer` block once: after one failure the block stays empty until the page is loaded again. This step
// of the build hands those downloads to `LateCode`, which tells the guest and tries until the code is there.

/** A block's dependencies are compiled to `() => [import(…).then(…), …]`. */
const isListOfLoads = ({ type, params, body }) =>
  type === 'ArrowFunctionExpression' && !params.length && body.type === 'ArrayExpression';
const isLoad = (node) => node?.type === 'CallExpression' && node.callee.object?.type === 'ImportExpression';

function loadsIn(node, found = []) {
  if (isListOfLoads(node)) found.push(...node.body.elements.filter(isLoad));
  for (const child of Object.values(node)) if (child && typeof child === 'object') loadsIn(child, found);
  return found;
}

/** @returns {import('rolldown').Plugin} */
export function patientBlocks() {
  let count = 0;
  return {
    name: 'patient-blocks',
    transform(code) {
      if (!code.includes('import(')) return undefined;
      const loads = loadsIn(this.parse(code)).sort((a, b) => b.start - a.start);
      count += loads.length;
      return loads.reduce(
        (text, { start, end }) =>
          `${text.slice(0, start)}globalThis.loadBlock(()=>${text.slice(start, end)})${text.slice(end)}`,
        code,
      );
    },
    buildEnd(error) {
      if (!error && !count) throw new Error('No @defer block was found: has their compiled form changed?');
    },
  };
}
