import type { Store } from '../data/stores';

interface TaxRule {
  name: string;
  rate1: number;
  inclusive: boolean;
  alias2?: string;
  rate2?: number;
}

/**
 * The store's service charge and tax, and the part of the tax that comes on top of the prices. Sums are in cents, `taxes` in money.
 * The service charge is a share of the dishes before any discount, and is taxed with them.
 */
export function chargesOf({ menu }: Store, total: number, discount: number) {
  const service = Math.round((total * menu.serviceCharge) / 100);
  const taxed = total - discount + service;
  const taxes = menu.taxRules.flatMap(taxesOf).map(({ name, rate, inclusive }) => ({
    name,
    amount: Math.round(taxed * (inclusive ? rate / (1 + rate) : rate)) / 100,
    inclusive,
    total: taxed / 100,
    rate,
  }));
  const added = taxes.filter(({ inclusive }) => !inclusive);
  return { service, taxes, tax: added.reduce((sum, { amount }) => sum + Math.round(100 * amount), 0) };
}

/** A rule can hold a second tax on the same dishes. */
function taxesOf({ name, rate1, inclusive, alias2, rate2 }: TaxRule) {
  const first = { name, rate: rate1, inclusive };
  return alias2 && rate2 ? [first, { name: alias2, rate: rate2, inclusive }] : [first];
}
