import type { CardBlock, MenuSection } from './section-heights';

/** A stretch of the menu in pixels, from the top of the first section. */
export interface Stretch {
  from: number;
  to: number;
}

const SETTLE_TIME = 80;

/**
 * Draws cards when they have been near the view for a moment, and leaves them drawn. So the first cards, and a jump over the whole
 * menu, cost the same however long the menu is.
 */
export class NearbyCards {
  private timer?: ReturnType<typeof setTimeout>;
  private before: Stretch = { from: 0, to: 0 };

  constructor(
    private readonly sections: () => readonly MenuSection[],
    /** What is in view now. */
    private readonly inView: () => Stretch,
  ) {}

  /** Called while the guest scrolls. */
  follow(): void {
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      const { from, to } = this.inView();
      const near = { from: from - (to - from), to: to + (to - from) };
      const { before } = this;
      this.before = near;
      this.draw({ from: Math.max(near.from, before.from), to: Math.min(near.to, before.to) });
      if (near.from !== before.from || near.to !== before.to) this.follow();
    }, SETTLE_TIME);
  }

  draw({ from, to }: Stretch): void {
    for (const block of this.blocksIn(from, to)) block.drawn.set(true);
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  private blocksIn(from: number, to: number): CardBlock[] {
    const touches = (top: number, height: number) => top < to && top + height > from;
    return this.sections()
      .filter((section) => touches(section.top, section.height))
      .flatMap(({ top, blocks }) => blocks.filter((block) => touches(top + block.top, block.height)));
  }
}
