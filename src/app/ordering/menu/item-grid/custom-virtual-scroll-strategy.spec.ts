import { CustomVirtualScrollStrategy } from './custom-virtual-scroll-strategy';
import { ScrollViewport } from './scroll-viewport';

describe('CustomVirtualScrollStrategy', () => {
  function attach(heights: number[], headerHeight = 0, size = 300) {
    const element = { scrollTop: 0, clientHeight: size, scrollTo: vi.fn() };
    const viewport = new ScrollViewport(element as unknown as HTMLElement);
    const strategy = new CustomVirtualScrollStrategy();
    const tops: number[] = [];
    strategy.scrolledIndexChange.subscribe((index) => tops.push(index));
    strategy.headerHeight = headerHeight;
    strategy.updateItemHeights(heights);
    strategy.attach(viewport);
    const scrollTo = (offset: number) => {
      element.scrollTop = offset;
      strategy.onContentScrolled();
    };
    return { strategy, viewport, element, tops, scrollTo };
  }

  it('knows the whole height and where each section stands', () => {
    const { strategy, viewport, element } = attach([100, 200, 300], 50);
    expect(viewport.totalSize()).toBe(650);
    strategy.scrollToIndex(2, 'smooth');
    expect(element.scrollTo).toHaveBeenCalledWith({ top: 350, behavior: 'smooth' });
  });

  it('tells the section at the top, and only when it changes', () => {
    const { tops, scrollTo } = attach([100, 200, 300], 50);
    // Screens with fractions of pixels stop a little early.
    [20, 50, 149, 149.6, 150, 151, 349].forEach(scrollTo);
    expect(tops).toEqual([0, 1]);
  });

  it('draws five sections beyond those in view, and takes none away', () => {
    const { strategy, viewport, scrollTo } = attach(Array<number>(20).fill(100));
    expect(strategy.getListRangeAt(1000, 300)).toEqual({ start: 4, end: 18 });
    expect(viewport.renderedCount()).toBe(8);
    [1000, 0].forEach(scrollTo);
    expect(viewport.renderedCount()).toBe(18);
  });

  it('draws the last section for who jumps to the end, also below high header rows', () => {
    const { viewport, scrollTo } = attach(Array<number>(20).fill(100), 900);
    scrollTo(2600);
    expect(viewport.renderedCount()).toBe(20);
  });

  it.each([
    ['a row appears above the first section', 200, 370, [100, 200, 300], [520]],
    ['the cards get other heights', 250, 50, [60, 120, 180], [170]],
    ['nothing has moved', 250.5, 50, [100, 200, 300], []],
  ])('keeps the place in the menu when %s', (_case, offset, headerHeight, heights, scrolls) => {
    const { strategy, element, scrollTo } = attach([100, 200, 300], 50);
    scrollTo(offset);
    const goBack = strategy.keepPlace();
    strategy.headerHeight = headerHeight;
    strategy.updateItemHeights(heights);
    goBack();
    expect(element.scrollTo.mock.calls).toEqual(scrolls.map((top) => [{ top, behavior: 'instant' }]));
  });

  it.each([
    ['appears', 370, 320],
    ['goes', 0, 0],
  ])('leaves the dishes under the finger when a row above the first one %s', (_case, headerHeight, top) => {
    const { strategy, element } = attach([100, 200, 300], 50);
    const goBack = strategy.keepPlace();
    strategy.headerHeight = headerHeight;
    goBack();
    expect(element.scrollTop).toBe(top);
  });

  it('leaves them there when the bar above the menu takes a second line, also after another page', () => {
    const { viewport, element } = attach([100, 200, 300]);
    for (const [top, clientHeight] of [
      [160, 300],
      [0, 0],
      [204, 256],
    ]) {
      Object.assign(element, { clientHeight, getBoundingClientRect: () => ({ top }) });
      viewport.staysPut();
    }
    expect(element.scrollTop).toBe(44);
  });

  it('arrives at the chosen section although a row appears on the way', () => {
    const { strategy, element, scrollTo } = attach([100, 200, 300], 50);
    strategy.scrollToIndex(2, 'smooth');
    scrollTo(120);
    const goBack = strategy.keepPlace();
    strategy.headerHeight = 370;
    goBack();
    expect(element.scrollTo).toHaveBeenLastCalledWith({ top: 670, behavior: 'instant' });
  });

  it('goes back to where the guest was when the page comes back', () => {
    const { strategy, element, scrollTo } = attach([100, 200, 300]);
    scrollTo(200);
    element.scrollTop = 0;
    strategy.restoreOffset();
    expect(element.scrollTo).toHaveBeenCalledWith({ top: 200, behavior: 'instant' });
  });
});
