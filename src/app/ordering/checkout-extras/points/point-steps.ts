/** How a membership or a loyalty programme counts points. */
export interface PointTerms {
  redeemPointFactor?: number | null;
  redeemPointMin?: number | null;
  smallestPointsUnit?: number | null;
  pointToMoneyRatio?: number | null;
}

/** The backend counts raw points, of which `smallestPointsUnit` make one that the member sees. */
export interface PointRules {
  /** The step, in raw points. */
  redeemPointFactor: number;
  redeemPointMin: number;
  smallestPointsUnit: number;
  /** Shown points for one unit of money. */
  pointRatio: number;
  decimals: number;
}

export function pointRules(membership?: PointTerms | null, crm?: PointTerms | null): PointRules {
  const positive = (value?: number | null) => (value && value > 0 ? value : 1);
  const term = (name: keyof PointTerms) => positive(membership?.[name] ?? crm?.[name]);
  const smallestPointsUnit = term('smallestPointsUnit');
  return {
    redeemPointFactor: term('redeemPointFactor'),
    redeemPointMin: positive(crm?.redeemPointMin),
    smallestPointsUnit,
    pointRatio: term('pointToMoneyRatio'),
    decimals: Math.max(0, Math.ceil(Math.log10(smallestPointsUnit))),
  };
}

export function floorToStep(points: number, { redeemPointFactor }: PointRules): number {
  return Math.floor(points / redeemPointFactor) * redeemPointFactor;
}

/** One step up or down, within 0 and the most. */
export function stepped(points: number, direction: 1 | -1, most: number, rules: PointRules): number {
  const next = points + direction * rules.redeemPointFactor;
  return direction > 0 && next > most ? most : Math.max(0, floorToStep(next, rules));
}

export function moneyOf(points: number, { smallestPointsUnit, pointRatio }: PointRules): number {
  return points / smallestPointsUnit / pointRatio;
}
