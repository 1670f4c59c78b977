import { makeStore, menuOf } from '../../../../testing/make-store';
import type { Category } from '../../../model/items/category';
import type { CategoryGroup } from '../../../model/store/store';
import { gridDimension, menuSections } from './section-heights';

describe('gridDimension', () => {
  it.each([
    ['a phone in each layout', false, 599, 1, 'list', 'mobile', 1, 140],
    ['a phone with pictures', false, 390, 2, 'grid', 'mobile', 2, 280],
    ['a phone in three columns', false, 390, 3, 'grid3', 'mobile', 3, 210],
    ['a wide screen, whatever the layout', false, 600, 3, 'grid3', 'desktop', 2, 180],
    ['a kiosk', true, 1080, 3, 'grid3', 'kiosk', 3, 180],
    ['an unknown layout like a list', false, 390, 1, 'waterfall', 'mobile', 1, 140],
    ['names and prices alone', false, 390, 1, 'list', 'mobile', 1, 104, true],
    ['them on a wide screen', false, 600, 1, 'list', 'desktop', 2, 104, true],
  ])(
    'suits %s',
    (_case, isKiosk, width, columns, layout, platform, itemsPerRow, rowHeight, isPlain = false) => {
      const dimension = gridDimension(isKiosk, width, columns, layout, isPlain);
      expect(dimension).toEqual({ platform, itemsPerRow, rowHeight });
    },
  );
});

describe('menuSections', () => {
  const twoColumns = { itemsPerRow: 2, rowHeight: 280 };

  function category(id: number, items: number, fields: object = {}): Category {
    const store = makeStore(menuOf(Array.from({ length: items }, () => ({}))));
    return Object.assign(store.menu!.categories[0], { id, ...fields });
  }
  const group = (...categoryIds: number[]) => ({ categoryIds }) as CategoryGroup;

  it.each([
    ['a title and three rows', category(1, 5), 3 * 280 + 40],
    ['a banner and three rows', category(1, 5, { images: { banner: { url: 'b.jpg' } } }), 3 * 280 + 180],
    ['nothing to sell', category(1, 0), 1],
  ])('is as high as %s', (_case, only, height) => {
    const [section] = menuSections([only], null, twoColumns);
    expect(section.height).toBe(height);
    expect(section.blocks.reduce((sum, block) => sum + block.items.length, 0)).toBe(
      only.groups[0].parentItems!.length,
    );
  });

  it('follows the order of the category groups and leaves room for their names', () => {
    const [plain] = menuSections([category(2, 2)], null, twoColumns);
    const sections = menuSections([category(3, 2), category(2, 2)], [group(2, 1), group(3)], twoColumns);
    expect(sections.map((section) => [section.category.id, section.height, section.top])).toEqual([
      [2, plain.height + 80, 0],
      [3, plain.height + 80, plain.height + 80],
    ]);
  });
});
