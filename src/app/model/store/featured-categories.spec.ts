import { arrangeCategories } from './featured-categories';

describe('featured categories', () => {
  it('tells those without a number in the till apart', () => {
    expect(arrangeCategories([{ id: 1 }, { id: 2 }, { id: 1 }])).toEqual([{ id: 1 }, { id: 2 }]);
  });

  it.each([
    ['AAB', undefined, 'AB'],
    ['ABC', { A: 2, B: 1 }, 'BAC'],
    ['ABCD', { A: 0, D: 1 }, 'DABC'],
  ])('arranges %s by %j as %s', (codes, positions, arranged) => {
    const categories = [...codes].map((backendId, id) => ({ id, backendId }));
    expect(
      arrangeCategories(categories, positions)
        .map(({ backendId }) => backendId)
        .join(''),
    ).toBe(arranged);
  });
});
