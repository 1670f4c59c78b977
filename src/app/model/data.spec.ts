import { Data } from './data';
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
