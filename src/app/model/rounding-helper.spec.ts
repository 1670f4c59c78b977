import { RoundingHelper } from './rounding-helper';

describe('RoundingHelper', () => {
  it.each([
    // A binary fraction just below the half: 1.005 × 100 is 100.49999999999999.
    ['round', 1.005, 2, 1.01],
    ['round', 8.345, 2, 8.35],
    ['round', 1.1 * 3, 1, 3.3],
    ['round', 0.1 + 0.2, 2, 0.3],
    ['round', 100.35 - 100, 1, 0.4], // 0.3499999999999943
    ['round', 12.34, 1, 12.3],
    ['round', -0.001, 2, 0],
    ['round', 1e-7, 2, 0],
    ['round', 1234567890.125, 2, 1234567890.13],
    ['floor', 12.99, 0, 12],
    ['floor', 4.35 * 100, 0, 435], // 434.99999999999994
    ['floor', 12.39, 1, 12.3],
    ['ceil', 1.1 * 3, 1, 3.3], // 3.3000000000000003
    ['ceil', 12.31, 1, 12.4],
    ['roundToNearest5', 12.32, 2, 12.3],
    ['roundToNearest5', 12.33, 2, 12.35],
    ['roundToNearest5', 12.3, 1, 12.5],
    ['roundToNearest5', 12.6, 0, 15],
  ] as const)('%s of %d to %d places is %d', (operation, amount, places, expected) => {
    expect(Object.is(RoundingHelper[operation](amount, places), expected)).toBe(true);
  });
});
