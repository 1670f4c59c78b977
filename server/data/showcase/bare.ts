import { bakery, noodleHouses, yardStalls } from '../brands/bare';
import { MenuBuilder, type Dish } from '../menu-builder';
import type { StorePlan } from '../store-plan';

type Courses = Record<string, Dish[]>;

const BREAD: Courses = {
  Bakery: [
    { name: 'Rye loaf', price: 6.5 },
    { name: 'Butter croissant', price: 3.2 },
    { name: 'Cinnamon bun', price: 3.8 },
  ],
  Coffee: [
    { name: 'Flat white', price: 5 },
    { name: 'Iced latte', price: 5.5 },
  ],
};
const NOODLES: Courses = {
  Noodles: [
    { name: 'Beef noodle soup', price: 12.8 },
    { name: 'Sesame noodles', price: 9.5 },
    { name: 'Wonton noodles', price: 10.9 },
  ],
  Sides: [
    { name: 'Spring rolls', price: 5.8 },
    { name: 'Cucumber salad', price: 4.5 },
  ],
};
const GRILL: Courses = {
  'From the grill': [
    { name: 'Grilled squid', price: 11 },
    { name: 'Corn cob', price: 4 },
  ],
};
const SWEETS: Courses = {
  Sweets: [
    { name: 'Mango ice', price: 5 },
    { name: 'Coconut pancake', price: 4.2 },
  ],
};

/** The first dish of each menu asks for a choice, and the first menu has a set, too. */
function menuOf(courses: Courses, hasSet = false) {
  return (storeId: number): MenuBuilder => {
    const menu = new MenuBuilder(storeId);
    const size = menu.group('Size', [{ name: 'Regular' }, { name: 'Large', price: 2 }]);
    for (const [name, [first, ...others]] of Object.entries(courses))
      menu.category(name, [{ ...first, choices: [size] }, ...others]);
    if (hasSet) {
      const drink = menu.group('Drink', [{ name: 'Tea' }, { name: 'Latte', price: 1.5 }]);
      menu.category('Sets', [{ name: 'Breakfast set', price: 9, courses: [drink] }]);
    }
    return menu;
  };
}

const store = (id: number, brandId: number, name: string, menu: StorePlan['menu'], at: StorePlan['at']) => ({
  ...{ id, brandId, name, menu, at },
  emoji: '',
  address: `${id % 100} Harbour Road, Singapore 0992${id % 100}`,
});

export const bareStores: StorePlan[] = [
  store(750, bakery.id, 'Corner Bakery', menuOf(BREAD, true), [1.2795, 103.8542]),
  store(760, noodleHouses.id, 'Noodle House Chinatown', menuOf(NOODLES), [1.2838, 103.8441]),
  store(761, noodleHouses.id, 'Noodle House Bugis', menuOf(NOODLES), [1.3008, 103.8559]),
  store(762, noodleHouses.id, 'Noodle House Tiong Bahru', menuOf(NOODLES), [1.2851, 103.8323]),
  store(770, yardStalls.id, 'Charcoal & Sea', menuOf(GRILL), [1.2651, 103.8223]),
  store(771, yardStalls.id, 'Sweet Tide', menuOf(SWEETS), [1.2651, 103.8223]),
];
