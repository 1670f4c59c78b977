/** Whether the taxes are contained in the prices, come on top of them, or both. */
export type TaxType = 'inclusive' | 'exclusive' | 'mixed' | 'none';

/** A tax as the backend sends it with an order. */
export interface ShownTax {
  name?: string;
  amount?: number;
  inclusive?: boolean | number | null;
  /** The store of a food court that levies it. */
  storeId?: number | string;
}

interface Taxed {
  storeId?: number | string;
  tax?: number;
  taxes?: readonly ShownTax[] | null;
}

export const isInclusive = ({ inclusive }: ShownTax): boolean => inclusive === true || inclusive === 1;

/** A tax without the flag is neither. */
export const isExclusive = ({ inclusive }: ShownTax): boolean => inclusive === false || inclusive === 0;

export function positiveTaxes(taxes: Taxed['taxes']): ShownTax[] {
  return (taxes ?? []).filter(({ amount }) => (amount ?? 0) > 0);
}

export function taxTypeOf(taxes: readonly ShownTax[]): TaxType {
  if (!taxes.length) return 'none';
  if (taxes.every(isInclusive)) return 'inclusive';
  return taxes.every(isExclusive) ? 'exclusive' : 'mixed';
}

/** A sum without a list still counts: the guest has paid it. */
export function orderTaxType({ taxes, tax }: Taxed): TaxType {
  const shown = positiveTaxes(taxes);
  return !shown.length && tax ? 'exclusive' : taxTypeOf(shown);
}

/** A store's share of a food-court order's taxes; where the order names none, those that the store's own order has. */
export function subOrderTaxes(order: Taxed, sub: Taxed): readonly ShownTax[] {
  const share = positiveTaxes(order.taxes).filter(
    ({ storeId }) => storeId && `${storeId}` === `${sub.storeId}`,
  );
  return share.length ? share : (sub.taxes ?? []);
}

/** The two lists of taxes under a total, and which of them is open. What the guest opened or closed outlasts new figures. */
export class TaxLists {
  inclusiveTaxes: ShownTax[] = [];
  exclusiveTaxes: ShownTax[] = [];

  private isInclusiveOpen: boolean;
  private isExclusiveOpen: boolean;

  /** `taxCollapse`: the lists start closed. */
  constructor(taxCollapse = true) {
    this.isInclusiveOpen = this.isExclusiveOpen = !taxCollapse;
  }

  get inclusiveTaxCanExpand(): boolean {
    return this.inclusiveTaxes.length > 0;
  }

  /** A single added tax is always listed. */
  get exclusiveTaxCanExpand(): boolean {
    return this.exclusiveTaxes.length > 1;
  }

  get inclusiveTaxExpandState(): boolean {
    return this.inclusiveTaxCanExpand && this.isInclusiveOpen;
  }

  get exclusiveTaxExpandState(): boolean {
    return !this.exclusiveTaxCanExpand || this.isExclusiveOpen;
  }

  /** Takes the taxes that have an amount; equal ones stay apart. */
  groupTax({ taxes }: Taxed): void {
    const shown = positiveTaxes(taxes);
    this.inclusiveTaxes = shown.filter(isInclusive);
    this.exclusiveTaxes = shown.filter((tax) => !isInclusive(tax));
  }

  expandInclusiveTax(): void {
    if (this.inclusiveTaxCanExpand) this.isInclusiveOpen = !this.isInclusiveOpen;
  }

  expandExclusiveTax(): void {
    if (this.exclusiveTaxCanExpand) this.isExclusiveOpen = !this.isExclusiveOpen;
  }
}
