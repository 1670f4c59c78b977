/*
 * Serves the gateways' browser scripts from `scripts/`, each joined with the shared kit into one
 * classic script, at the paths where the pages load them.
 */
import { readFile } from 'node:fs/promises';
import { ApiError, Reply, type Routes } from '../http';

const read = (name: string) => readFile(new URL(`scripts/${name}.js`, import.meta.url), 'utf8');

/** A file of `scripts/` as a gateway would serve it: a classic script, with the shared kit inside. */
export async function standIn(name = ''): Promise<Reply> {
  // The pattern lets no dot or slash through, so a name can't lead out of the folder. A bad name
  // and a missing file end in the same 404.
  const own = /^[\w-]+$/.test(name) && (await read(name).catch(() => ''));
  if (!own) throw new ApiError(404, 'UNKNOWN_SCRIPT', 'No gateway has this script.');
  // Both texts share one function scope, so imports and `export` words are cut out, and a script
  // can't declare a name that the kit has.
  const code = `${await read('kit')}\n${own}`.replace(/^import [^;]+;|^export /gm, '');
  return Reply.script(`(() => {\n${code}})();`);
}

export const standInRoutes: Routes = {
  'GET /api/demo/pay/{name}.js': ({ params }) => standIn(params['name']),
  'GET /api/demo/pay/checkoutshopper/sdk/{version}/adyen.js': () => standIn('adyen'),
  'GET /api/demo/pay/checkoutshopper/sdk/{version}/adyen.css': () =>
    new Reply('.adyen-checkout__dropin { display: grid; gap: 12px }', { 'content-type': 'text/css' }),
  'GET /api/demo/pay/form/version/{version}/merchant/{merchant}/session.js': () => standIn('session'),
};
