import { Category } from '../items/category';
import { Item, ItemGroup } from '../items/item';
import { Member } from '../member/member';
import {
  calculateScore,
  compileLikes,
  sortCategoriesByScore,
  sortItemsByScore,
} from './recommendation-score';

const makeItem = (fields: Partial<Item>) => Object.assign(new Item(), fields);
const makeCategory = (id: number, ratings: number[]) =>
  Object.assign(new Category(), {
    id,
    groups: [Object.assign(new ItemGroup(), { items: ratings.map((rating) => makeItem({ rating })) })],
  });
const score = (item: Item, profile?: Record<string, unknown>) =>
  calculateScore(null, profile, item, compileLikes(profile)).score;

describe('recommendation scores', () => {
  const liked = [
    { name: 'spicy', intensity: 50 },
    { name: 'fish', intensity: 50 },
  ];

  it.each<[string, Partial<Item>, Record<string, unknown> | undefined, number]>([
    ['only rating and popularity count without a profile', {}, undefined, 1.75],
    ['a weight of 0 is the default weight', { rating: 5 }, { weights: { rating: 0 } }, 2.75],
    // 5 x 0.55 x 0.3 for the taste, (50 / 20 + 50 / 20) / 2 x 0.3 for the share of the likes
    [
      'two liked segments count a little more',
      { segments: ['spicy', 'fish'] },
      { food: liked },
      1.75 + 0.825 + 0.75,
    ],
    ['an empty list of segments adds nothing', { segments: [] }, { food: liked }, 1.75],
  ])('%s', (_case, fields, profile, expected) => {
    expect(score(makeItem(fields), profile)).toBeCloseTo(expected, 10);
  });

  it('puts featured items first, whatever the scores, and keeps their menu order', () => {
    const items = [
      makeItem({ id: 1, rating: 5, popularity: 5 }),
      makeItem({ id: 2, rating: 1, featuredRating: 3, featuredUsers: ['guest'] }),
      makeItem({ id: 3, rating: 5, featuredRating: 3, featuredUsers: ['guest'] }),
    ];
    expect(sortItemsByScore(items).map((item) => item.id)).toEqual([2, 3, 1]);

    const member = Object.assign(new Member(), { id: 11 });
    expect(sortItemsByScore(items, member).map((item) => item.id)).toEqual([1, 3, 2]);
  });

  it('orders categories by the average of their best items', () => {
    const long = makeCategory(1, [5, 5, 5, 5, 5, 1, 1, 1]);
    const short = makeCategory(2, [5, 4]);
    const empty = makeCategory(3, []);
    const { cats, topItems } = sortCategoriesByScore([empty, short, long]);
    expect(cats.map((category) => category.id)).toEqual([1, 2, 3]);
    expect(topItems).toEqual([long.groups[0].items[0], short.groups[0].items[0]]);
  });
});
