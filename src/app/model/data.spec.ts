import { Data } from './data';
import { Category } from './items/category';
import { Item } from './items/item';
import { pageGlobal } from './page-global';
import { Menu } from './store/store';

it.each([
  ['http://pictures.example/a', 0, false, 'https://pictures.example/a'],
  ['http://localhost:8080/a', 300, true, 'http://localhost:8080/a'],
  ['https://lh3.googleusercontent.com/a', 300.7, true, 'https://lh3.googleusercontent.com/a=s300-c'],
  ['https://lh3.googleusercontent.com/a', 300, false, 'https://lh3.googleusercontent.com/a=s300'],
])('sizes the picture %s', (url, width, crop, sized) => {
  expect(Data.getImageUrl(url, width, crop)).toBe(sized);
});

it('finds the text in the language of the guest, or else the plain one', () => {
  pageGlobal().context = { userLang: 'ja' };
  expect(Data.toData(Item, { name: 'Tea', name_ja: 'お茶' }).name18n).toBe('お茶');
  expect(Data.toData(Item, { name: 'Tea', name_ja: '' }).name18n).toBe('Tea');
});

it('marks a menu with the moment of loading', () => {
  expect(Data.toData(Menu, { update: 5 }).update!.getTime()).toBeGreaterThan(1e12);
});

it('leaves out an odd record and says so, and keeps the others as they work themselves out', () => {
  const onConsole = vi.spyOn(console, 'warn').mockReturnValue();
  const records = [
    { id: 1, name: 'Tea', displayName: 'Hot tea' },
    null,
    { id: 2, groupIds: '' },
    { id: 3, groupIds: 1010005 },
    { id: 4, groupIds: null },
  ] as object[];
  const categories = Data.toDataArray(Category, records);
  expect(categories.map(({ id, displayName }) => [id, displayName])).toEqual([
    [1, 'Tea'],
    [4, undefined],
  ]);
  expect(onConsole.mock.calls.flat()).toEqual([
    expect.stringContaining('Category: "null"'),
    expect.stringContaining('Category 2: "groupIds"'),
    expect.stringContaining('Category 3: "groupIds"'),
  ]);
});
