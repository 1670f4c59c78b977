import { type StampCard, type StampSlot, slotsOf } from './stamps';

const prize = { stampRewards: [{ reward: { name: 'Tea' } }] };
const card = (others: object, redemptions: number[] = []): StampCard => ({
  stamps: 7,
  template: { max: 10 },
  redemptions,
  stampSlots: Array.from({ length: 10 }, (_, at) => (at === 4 ? prize : others)),
});
const where = (card: StampCard, test: (slot: StampSlot) => unknown) =>
  slotsOf(card)
    .filter(test)
    .map(({ index }) => index);

describe('the slots of a stamp card', () => {
  it('fades the stamps before the last reward that was reached', () => {
    expect(where(card({}), ({ claimed }) => claimed)).toEqual([1, 2, 3, 4, 5, 6, 7]);
    expect(where(card({}), ({ reward }) => reward)).toEqual([5]);
    expect(where(card({}), ({ faded }) => faded)).toEqual([1, 2, 3, 4]);
    expect(where(card({ stampRewards: [] }), ({ faded }) => faded)).toEqual([1, 2, 3, 4, 6]);
  });

  it('greys out what the last redemption has taken', () => {
    expect(where(card({}), ({ active }) => !active)).toEqual([]);
    expect(where(card({}, [2, 5]), ({ active }) => !active)).toEqual([1, 2, 3, 4, 5]);
  });

  it('copes with a card that has nothing but its size', () => {
    expect(where({ template: { max: 2 } }, ({ claimed }) => !claimed)).toEqual([1, 2]);
  });
});
