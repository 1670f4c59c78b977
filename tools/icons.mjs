// npm run icons: puts the icons that the app's code names into a font of a few kilobytes, so that they are there at once. Only
// other names, such as those of a brand's own menus, load the whole icon font. Run it after using a new icon.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';
import { run } from './run.mjs';

// The font tool is needed for nothing else, so npm brings it along for this command instead of installing it.
const toolFolder = process.env.PATH.split(delimiter).find((path) => /_npx.*\.bin$/.test(path)) ?? '';
const subsetFont = createRequire(join(toolFolder, '..', 'x.js'))('subset-font');

const root = join(import.meta.dirname, '..');
const sources = join(root, 'src/app');
const icons = join(root, 'node_modules/material-icons');
const names = 'src/app/ui/widgets/pictures/own-icons.ts';

const characters = new Map(
  [
    ...readFileSync(join(icons, 'css/material-icons.css'), 'utf8').matchAll(
      /\.mi-([\w-]+)::before \{\s+content: "\\(\w+)"/g,
    ),
  ].map(([, name, code]) => [name.replaceAll('-', '_'), String.fromCodePoint(parseInt(code, 16))]),
);

const used = new Set(
  readdirSync(sources, { recursive: true, encoding: 'utf8' })
    .filter((path) => /(?<!\.spec)\.(ts|html)$/.test(path) && !names.endsWith(path))
    .map((path) => readFileSync(join(sources, path), 'utf8'))
    .filter((text) => /icon/i.test(text))
    .flatMap((text) => [...text.matchAll(/["'>]\s*(\w+)\s*(?=["'<])/g)].map(([, word]) => word))
    .filter((word) => characters.has(word)),
);
const sorted = [...used].sort();

const font = await subsetFont(
  readFileSync(join(icons, 'iconfont/material-icons.woff2')),
  sorted.map((name) => name + characters.get(name)).join(''),
  { targetFormat: 'woff2', noLayoutClosure: true },
);
writeFileSync(join(root, 'src/styles/own-icons.woff2'), font);
writeFileSync(
  join(root, names),
  `/** The icons of the small font, written by \`npm run icons\`. */
export const ownIcons: ReadonlySet<string> = new Set(${JSON.stringify(sorted)});\n`,
);
await run('prettier', ['--write', '--log-level=warn', names]);
console.log(`${sorted.length} icons, ${(font.length / 1024).toFixed(1)} kB`);
