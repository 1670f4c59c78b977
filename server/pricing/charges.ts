import type { Store } from '../data/stores';

/**
 * The store's service charge and tax, and the part of the tax that comes on top of the prices. Sums are in cents, `taxes` in money.
 * The service charge is a share of the dishes before any discount, and is taxed with them.
 */
export function chargesOf({ menu }: Store, total: number, discount: number) {
  const service = Math.round((total * menu.serviceCharge) / 100);
  const taxed = total - discount + service;
  const taxes = menu.taxRules.map(({ name, rate1: rate, inclusive }) => ({
    name,
    amount: Math.round(taxed * (inclusive ? rate / (1 + rate) : rate)) / 100,
    inclusive,
    total: taxed / 100,
    rate,
  }));
  const added = taxes.filter(({ inclusive }) => !inclusive);
  return { service, taxes, tax: added.reduce((sum, { amount }) => sum + Math.round(100 * amount), 0) };
}
