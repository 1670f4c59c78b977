import { startServices } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { ItemRemarkDialogComponent } from './item-remark-dialog.component';
import { RemarkDialogComponent } from './remark-dialog.component';

beforeEach(() => startServices());

it('a message opens with its earlier lines, and keeps those that are not blank as they were typed', () => {
  const data = {
    name: 'Plaque',
    messageLimit: 4,
    messageMaxLength: 20,
    custom: { message: ['Happy', 'old'] },
  };
  const { all, click, type, answers } = showDialog(ItemRemarkDialogComponent, { data });
  const lines = all<HTMLInputElement>('input');
  const [confirm] = all<HTMLButtonElement>('[type=submit]');
  expect(lines.map(({ value }) => value)).toEqual(['Happy', 'old', '', '']);
  for (const clear of all('[aria-label="crm.login.clear"]')) click(clear);
  expect(confirm.disabled).toBe(true);

  ['Dear', '', '  ', ' Ann '].forEach((text, index) => type(lines[index], text));
  expect(data.custom.message).toEqual(['Happy', 'old']);
  click(confirm);
  expect(answers).toEqual([{ ...data, custom: { message: ['Dear', ' Ann '] } }]);
});

it.each([
  ['untouched', null, 'No ice'],
  ['rewritten', 'Less ice ', 'Less ice '],
  ['cleared', '', ''],
])("a line's remark is answered once, %s", (_, change, expected) => {
  const { all, click, type, answers } = showDialog(RemarkDialogComponent, { note: 'No ice' });
  const [field] = all<HTMLTextAreaElement>('textarea');
  if (change) type(field, change);
  else if (change === '') click(all('.ui-link')[0]);
  expect(field.value).toBe(expected);
  for (let tap = 0; tap < 2; tap++) click(all('footer button')[0]);
  expect(answers).toEqual([expected]);
});
