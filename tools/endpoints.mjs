import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { linkOf } from './records.mjs';

const root = join(import.meta.dirname, '..');

const INTRO = `# Every request of the app

The file in the last column answers it in the demo, and shows what the app sends and expects. [backend.md](backend.md) has the requests that
an order needs, and what holds for all. What a request answers with stands under \`data\`, and where nothing is named, any answer will do.
A backend answers with \`{ "data": [] }\` for a list that it doesn't have, and with 404 for \`menu/history.json\` and anything else.

`;

/** A part of the path in braces is an id. What the demo has for itself alone is left out. */
function routesOf(file) {
  const routes = [];
  let purpose = '';
  for (const line of readFileSync(join(root, file), 'utf8').split('\n')) {
    const [, method, path] = /^ {2}'([A-Z]+) (\/[^']+)':/.exec(line) ?? [];
    if (path && !path.startsWith('/api/demo/')) {
      if (!purpose) throw new Error(`${file}: say in a comment what "${method} ${path}" is for`);
      const [what, answer = ''] = purpose.split('. Answers with ');
      const record = answer.replace(/\{@link (\w+)\}/g, (_, type) => linkOf(type));
      routes.push({ method, path, what, record, file });
    }
    if (/^ {2}\/\*\* .* \*\/$/.test(line)) purpose = line.slice(6, -3).replace(/\.$/, '');
    else if (!/^ {2}\/\//.test(line)) purpose = '';
  }
  return routes;
}

/** From the route tables of the demo backend and the comment above each route. */
export function endpointsPage() {
  const files = ['server/api', 'server/pay'].flatMap((folder) =>
    readdirSync(join(root, folder))
      .filter((name) => name.endsWith('.ts'))
      .map((name) => `${folder}/${name}`),
  );
  const rows = files
    .flatMap(routesOf)
    .sort((a, b) => a.path.localeCompare(b.path) || a.method.localeCompare(b.method))
    .map(
      ({ method, path, what, record, file }) =>
        `| \`${method} ${path}\` | ${what} | ${record} | [${file}](../${file}) |`,
    );
  return `${INTRO}| Request | What for | Answers with | In the demo |\n| --- | --- | --- | --- |\n${rows.join('\n')}\n`;
}
