import { signal } from '@angular/core';
import { NearbyCards } from './nearby-cards';
import type { MenuSection } from './section-heights';

describe('NearbyCards', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  const sections = Array.from({ length: 20 }, (_, at) => ({
    top: at * 100,
    height: 100,
    blocks: [{ top: 0, height: 100, drawn: signal(false) }],
  })) as unknown as MenuSection[];
  const drawn = () => sections.flatMap(({ blocks }, at) => (blocks[0].drawn() ? [at] : []));

  it('draws what stays near the view, not what flies by', () => {
    let from = 0;
    const cards = new NearbyCards(
      () => sections,
      () => ({ from, to: from + 100 }),
    );
    cards.follow();
    vi.advanceTimersByTime(170);
    from = 1000;
    vi.advanceTimersByTime(80);
    from = 1800;
    cards.follow();
    vi.advanceTimersByTime(500);
    expect(drawn()).toEqual([0, 1, 17, 18, 19]);
  });
});
