/**
 * Fourteen digits hold every amount that an order can reach, and drop the noise that binary sums
 * and products leave behind: 1.1 × 3 is 3.3000000000000003, which must not be rounded up to 3.4.
 */
const SIGNIFICANT_DIGITS = 14;

/** A small difference keeps the noise of the large amounts that it came from: 100.35 − 100 is 0.3499999999999943. */
const MOST_PLACES = 8;

/** Where a discount nearly cancels a large order, what is left is blurred from the seventh place on. */
const SUM_PLACES = 6;

/** The amount counted in units of its last kept place: 1.005 at two places is exactly 100.5. */
function toUnits(amount: number, places: number): number {
  return shiftPoint(Number(amount.toFixed(MOST_PLACES)).toPrecision(SIGNIFICANT_DIGITS), places);
}

/** Moves the decimal point in the text of the number, where no binary fraction can creep in. */
function shiftPoint(text: string, places: number): number {
  const [digits, exponent] = text.split('e');
  return Number(`${digits}e${Number(exponent ?? 0) + places}`);
}

function roundWith(step: (units: number) => number, amount: number, places: number): number {
  if (!Number.isFinite(amount)) {
    return amount;
  }
  const rounded = shiftPoint(String(step(toUnits(amount, places))), -places);
  return rounded === 0 ? 0 : rounded; // never -0
}

/** Rounds money as people do on paper, in decimal. */
export class RoundingHelper {
  /** A half goes up. */
  static round(amount: number, places: number): number {
    return roundWith(Math.round, amount, places);
  }

  /** Amounts that are rounded already come together without the noise of binary fractions. */
  static sum(amounts: readonly number[]): number {
    return this.round(
      amounts.reduce((sum, amount) => sum + amount, 0),
      SUM_PLACES,
    );
  }

  static floor(amount: number, places: number): number {
    return roundWith(Math.floor, amount, places);
  }

  static ceil(amount: number, places: number): number {
    return roundWith(Math.ceil, amount, places);
  }

  /** The nearest multiple of five units of the last place: 0.05 at two places, 5 at none. */
  static roundToNearest5(amount: number, places: number): number {
    return roundWith((units) => Math.round(units / 5) * 5, amount, places);
  }
}
