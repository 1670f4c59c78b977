import { makeStore, menuOf } from '../../../../testing/make-store';
import { RecentSearches } from './recent-searches';
import { SearchIndex } from './search-index';

function indexFor(language = 'en') {
  const items = [
    { name: 'Chicken Rice', name_ja: 'チキンライス', desc: 'Mild, with (fresh) Ginger' },
    { name: 'apple pie', desc: 'No chickpeas' },
    { name: 'Chickpea Curry' },
    { name: 'Chicken Secret', published: false },
    { name: 'Crème Brûlée', name_ja: 'クレームブリュレ　プリン' },
  ];
  return new SearchIndex(makeStore(menuOf(items)).menu!.categories, language);
}

it.each([
  ['CHICK', 'en', ['Chicken Rice', 'Chickpea Curry']],
  [' rice  chicken ', 'en', ['Chicken Rice']],
  ['ginger rice', 'en', ['Chicken Rice']],
  ['Chicken rice. ', 'en', ['Chicken Rice']],
  ['chickpeas', 'en', ['apple pie']],
  ['(fresh)', 'en', ['Chicken Rice']],
  ['mild', 'en', []],
  ['.*', 'en', []],
  ['creme brulee', 'en', ['Crème Brûlée']],
  ['CRE\u0300ME', 'en', ['Crème Brûlée']],
  ['チキン', 'ja', ['Chicken Rice']],
  ['プリン　クレーム', 'ja', ['Crème Brûlée']],
  ['ﾁｷﾝ', 'ja', ['Chicken Rice']],
  ['ちきん', 'ja', ['Chicken Rice']],
  ['ブリン', 'ja', []],
  // As the suggestions say it.
  ['Chicken Rice', 'ja', ['Chicken Rice']],
])('"%s" in %s finds %j', (text, language, names) => {
  expect(
    indexFor(language)
      .find(text)
      .map(({ item }) => item.name),
  ).toEqual(names);
});

it.each([
  ['p', ['Chickpea Curry', 'apple pie']],
  ['chicken ', ['Chicken Rice']],
  ['chicken rice.', ['Chicken Rice']],
  ['brule', ['Crème Brûlée']],
  ['rice ', []],
  [' ', []],
])('"%s" suggests the plain names %j', (text, names) => {
  expect(indexFor('ja').suggest(text)).toEqual(names);
});

it.each([
  [
    'keeps older ones, also when they are still being read',
    async () => ['tea', 7, 'pie'],
    ['tea', 'pie', 'Tea'],
  ],
  ['starts anew over something else', async () => ({ tea: 1 }), ['Tea', 'tea']],
  ['starts anew when reading fails', () => Promise.reject(new Error('closed')), ['Tea', 'tea']],
])('the history stores each keyword once and %s', async (_case, getStorage, stored) => {
  const setStorage = vi.fn();
  const history = new RecentSearches({ getStorage: getStorage as never, setStorage }, 330);
  await Promise.all(['Tea', 'tea', '', 'Tea'].map((keyword) => history.saveRecentSearch(keyword)));
  expect(setStorage).toHaveBeenLastCalledWith('330.recentSearch', stored);
});
