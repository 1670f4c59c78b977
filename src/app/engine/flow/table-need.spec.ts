import { type TableNeed, type TableRules, findTableNeed } from './table-need';

describe('findTableNeed', () => {
  const rules = { userTable: false, inputSeats: false, roomAtCheckout: false };

  it.each<
    [need: TableNeed, mode: string, spot: string | null, more: Partial<Record<keyof TableRules, unknown>>]
  >([
    ['none', 'takeaway', null, { userTable: true }],
    ['missing', 'byod', null, {}],
    ['table', 'byod', null, { pos: { inputSpot: true } }],
    ['none', 'byod', 'A1', {}],
    ['seats', 'byod', 'A1', { inputSeats: true }],
    ['none', 'dinein', null, { inputSeats: true }],
    ['missing', 'dinein', null, { pos: { requireSpot: true } }],
    ['none', 'dinein', null, { pos: { requireSpot: true }, roomAtCheckout: true }],
    ['table', 'dinein', null, { userTable: true }],
  ])('asks for "%s" in mode %s with table %s and %j', (need, mode, spot, more) => {
    expect(findTableNeed(mode, spot, { ...rules, ...more } as TableRules)).toBe(need);
  });
});
