import type { CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { CustomVirtualScrollStrategy } from './custom-virtual-scroll-strategy';

describe('CustomVirtualScrollStrategy', () => {
  function attach(heights: number[], headerHeight = 0, size = 300) {
    const viewport = {
      offset: 0,
      getViewportSize: () => size,
      measureScrollOffset: () => viewport.offset,
      setTotalContentSize: vi.fn(),
      setRenderedRange: vi.fn(),
      setRenderedContentOffset: vi.fn(),
      scrollToOffset: vi.fn(),
    };
    const strategy = new CustomVirtualScrollStrategy();
    const tops: number[] = [];
    strategy.scrolledIndexChange.subscribe((index) => tops.push(index));
    strategy.headerHeight = headerHeight;
    strategy.updateItemHeights(heights);
    strategy.attach(viewport as unknown as CdkVirtualScrollViewport);
    const scrollTo = (offset: number) => {
      viewport.offset = offset;
      strategy.onContentScrolled();
    };
    return { strategy, viewport, tops, scrollTo };
  }

  it('knows the whole height and where each section stands', () => {
    const { strategy, viewport } = attach([100, 200, 300], 50);
    expect(viewport.setTotalContentSize).toHaveBeenLastCalledWith(650);
    strategy.scrollToIndex(2, 'smooth');
    expect(viewport.scrollToOffset).toHaveBeenCalledWith(350, 'smooth');
  });

  it('tells the section at the top, and only when it changes', () => {
    const { tops, scrollTo } = attach([100, 200, 300], 50);
    // Screens with fractions of pixels stop a little early.
    [20, 50, 149, 149.6, 150, 151, 349].forEach(scrollTo);
    expect(tops).toEqual([0, 1]);
  });

  it('draws five sections beyond those in view, and asks for each range once', () => {
    const { viewport, scrollTo } = attach(Array<number>(20).fill(100));
    viewport.setRenderedRange.mockClear();
    [1000, 1010, 1020].forEach(scrollTo);
    expect(viewport.setRenderedRange.mock.calls).toEqual([[{ start: 4, end: 18 }], [{ start: 5, end: 18 }]]);
  });

  it('keeps the section in view when a row appears above the first one, but stays at the start', () => {
    const { strategy, viewport, scrollTo } = attach([100, 200, 300], 50);
    strategy.followHeader(320);
    expect(viewport.scrollToOffset).not.toHaveBeenCalled();
    scrollTo(200);
    strategy.followHeader(320);
    expect(viewport.scrollToOffset).toHaveBeenCalledWith(520, 'instant');
  });

  it('goes back to where the guest was when the page comes back', () => {
    const { strategy, viewport, scrollTo } = attach([100, 200, 300]);
    scrollTo(200);
    viewport.offset = 0;
    strategy.restoreOffset();
    expect(viewport.scrollToOffset).toHaveBeenCalledWith(200, 'instant');
  });
});
