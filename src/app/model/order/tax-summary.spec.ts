import { type ShownTax, TaxLists, type TaxType, orderTaxType, subOrderTaxes } from './tax-summary';

const within = { name: 'GST', amount: 1.2, inclusive: 1 };
const onTop = { name: 'City', amount: 0.5, inclusive: false };

describe('the taxes of an order', () => {
  it.each<[TaxType, { taxes?: ShownTax[]; tax?: number }]>([
    ['inclusive', { taxes: [within, { ...onTop, amount: 0 }] }],
    ['exclusive', { taxes: [onTop, { ...onTop, inclusive: 0 }] }],
    ['mixed', { taxes: [within, onTop] }],
    ['mixed', { taxes: [{ name: 'Levy', amount: 1 }] }],
    ['none', { taxes: [{ ...within, amount: 0 }] }],
    ['exclusive', { tax: 2 }],
    ['exclusive', { taxes: [], tax: 2 }],
    ['none', {}],
  ])('are %s for %j', (type, order) => {
    expect(orderTaxType(order)).toBe(type);
  });

  it('go to the store that levies them, which else keeps its own', () => {
    const order = { taxes: [{ ...within, storeId: '201' }, { ...onTop, storeId: 202, amount: 0 }, onTop] };
    expect(subOrderTaxes(order, { storeId: 201, taxes: [onTop] })).toEqual([order.taxes[0]]);
    expect(subOrderTaxes(order, { storeId: 202, taxes: [within] })).toEqual([within]);
    expect(subOrderTaxes(order, {})).toEqual([]);
  });

  it('always list a single added tax, and stay as the guest left them when new figures come', () => {
    const lists = new TaxLists();
    lists.groupTax({ taxes: [within, onTop] });
    lists.expandExclusiveTax();
    expect([lists.inclusiveTaxExpandState, lists.exclusiveTaxExpandState]).toEqual([false, true]);

    lists.expandInclusiveTax();
    lists.groupTax({ taxes: [within, onTop, onTop] });
    expect(lists.exclusiveTaxes).toHaveLength(2);
    expect([lists.inclusiveTaxExpandState, lists.exclusiveTaxExpandState]).toEqual([true, false]);
  });
});
