import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { NutritionFactsDialogComponent } from './nutrition-facts-dialog.component';

const fat = { name: 'Fat', value: 12, unit: 'g' };
const badges = [
  { id: 1, tag: 'milk', type: 'item', name: 'Creamy' },
  { id: 2, tag: 'milk', type: 'allergy', name: 'Milk' },
  { id: 3, tag: 'nuts', type: 'allergy', name: 'Nuts' },
];

it.each([
  ['both', { nutrients: [fat], allergy: ['milk'] }, 2, ['Fat', '12g']],
  ['allergens only', { allergy: ['nuts', 'unknown', 'milk'] }, 1, ['Nuts', 'Milk']],
  ['a broken list of nutrients', { nutrients: [fat, {}] }, 0, [expect.stringContaining('no-nutrients')]],
])('nutrition facts open on what there is: %s', (_, item, buttons, expected) => {
  enterStore([], { badges });
  const { all } = showDialog(NutritionFactsDialogComponent, item);
  expect(all('[aria-pressed]')).toHaveLength(buttons);
  expect(all('section :is(dt, dd, li, p)').map(({ textContent }) => textContent.trim())).toEqual(expected);
});
