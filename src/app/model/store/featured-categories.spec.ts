import { arrangeCategories } from './featured-categories';

describe('featured categories', () => {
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
