import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const SOURCE = join(import.meta.dirname, '../src/app/core/config/settings.ts');

const INTRO = `# The settings of a brand

A brand arranges the app by its records, without a new build. A dot leads into a record: \`crm.hideMemberId\` is
\`{ "crm": { "hideMemberId": true } }\`.

| Named | Lies in |
| --- | --- |
| \`menu.…\` | a store's menu: \`menu.settings\` |
| \`pos.…\` | a store's \`pos\` |
| \`form.…\` | the start document's \`context.form\`; an order session may bring its own |
| anything else | the start document's \`context.config.data\`; a store's \`menu.config\` replaces whole entries |

\`app\`, \`nav\`, \`translations\` and what the footer reads can't differ by store. Three dots continue the line above.
Whole parts of the app are switched by [features](features.md).
`;

const KINDS = { boolean: 'yes/no', number: 'number', string: 'text' };
const VALUES = { true: 'yes', false: 'no', '[]': 'empty' };

/** What a brand's owner reads of `Setting<boolean, false>`. */
function kindOf(setting) {
  const [type, byDefault = ''] = setting.split(/, (?=[^<>]*$)/);
  const kind = KINDS[type.split(' ')[0]] ?? (type.endsWith('[]') ? 'list' : 'record');
  const isGiven = byDefault && !/null|undefined|never|unknown|^''$/.test(byDefault);
  return isGiven
    ? `${kind}, ${VALUES[byDefault] ?? byDefault.replaceAll("'", '`').replaceAll(' | ', ' or ')}`
    : kind;
}

/** From the list that the code is checked against. */
export function settingsPage() {
  const list = readFileSync(SOURCE, 'utf8').split('export interface Settings {')[1];
  const entries = list.matchAll(
    /^ {2}(?:\/\/ (?<title>.*)|\/\*\* (?<text>.*?)\.? \*\/\n {2}(?:\[\w+: `(?<pattern>.*)`\]|'?(?<name>[\w.-]+)'?): Setting<(?<setting>[^;]*)>;)$/gm,
  );
  const lines = [...entries].map(({ groups: { title, text, pattern, name, setting } }) =>
    title
      ? `\n## ${title}\n\n| Setting | Type and default | What it does |\n| --- | --- | --- |`
      : `| \`${name ?? pattern.replace('${string}', '<…>')}\` | ${kindOf(setting)} | ${text} |`,
  );
  return `${INTRO}${lines.join('\n')}\n`;
}
