import { Component, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { RecommendationManager } from '../../../engine/store-entry/recommendation-manager';
import type { Json } from '../../../model/data';
import { CategoryBannerComponent } from './category-banner.component';
import { IsItemVisibleDirective } from './is-item-visible.directive';
import { RecommendationGridSectionComponent } from './recommendation-grid-section.component';

const items: Json[] = Array.from({ length: 8 }, (_, at) => ({ price: 5 + at, rating: 5 - at / 10 }));
const behavior = { food: {} } as never;

describe('RecommendationGridSectionComponent', () => {
  function show(settings = {}, published = true) {
    const entered = enterStore(items);
    const { orderContext, store } = entered;
    Object.assign(TestBed.inject(SettingManager).merged, settings);
    orderContext.next('availableCategories', store.menu!.categories);
    if (published) orderContext.next('behavior', behavior);
    const fixture = TestBed.createComponent(RecommendationGridSectionComponent);
    const reports: boolean[] = [];
    fixture.componentInstance.recommendStatus.subscribe((status) => reports.push(status));
    const names = async () => {
      await fixture.whenStable();
      const tiles = (fixture.nativeElement as HTMLElement).querySelectorAll('.item-name');
      return [...tiles].map(({ textContent }) => textContent);
    };
    return { ...entered, fixture, reports, names };
  }

  it.each([
    [{}, 6],
    [{ menu: { aiRecommendCount: 0 } }, 6],
    [{ menu: { aiRecommendCount: 3 } }, 3],
  ])('with the settings %j recommends %i items', async (settings, count) => {
    const { names } = show(settings);
    expect(await names()).toEqual(items.slice(0, count).map((_, at) => `Item ${at}`));
  });

  it('waits until the taste of the guest is known', async () => {
    const { orderContext, names, reports } = show({}, false);
    expect(await names()).toEqual([]);
    orderContext.next('behavior', behavior);
    expect(await names()).toHaveLength(6);
    await vi.waitFor(() => expect(reports).toEqual([false, true]));
  });

  it('drops what the guest has ordered, and says when nothing is left', async () => {
    const { store, orderManager, names, reports } = show({ menu: { aiRecommendCount: 2 } });
    const [category] = store.menu!.categories;
    const order = async (at: number) => {
      orderManager.addSingleItem(category, category.groups[0], category.groups[0].items[at]);
      return names();
    };
    expect(await order(0)).toEqual(['Item 1']);
    expect(await order(1)).toEqual([]);
    await vi.waitFor(() => expect(reports.at(-1)).toBe(false));
  });

  it('shows the score in percent where the store wants that', async () => {
    const { fixture, names, store } = show({ showRecommendationScore: true });
    const [category] = store.menu!.categories;
    const recommend = (score: number, at: number) => ({
      score,
      category,
      item: category.groups[0].items[at],
    });
    vi.spyOn(TestBed.inject(RecommendationManager), 'makeRecommendations').mockReturnValue(
      [4.3, 5, 2.51].map(recommend) as never,
    );
    fixture.componentInstance.makeRecommendations();
    await names();
    const boxes = (fixture.nativeElement as HTMLElement).querySelectorAll('.match-box');
    expect([...boxes].map(({ textContent }) => /\d+%/.exec(textContent)?.[0])).toEqual([
      '86%',
      '100%',
      '50%',
    ]);
  });
});

describe('CategoryBannerComponent', () => {
  it.each([
    ['ja', '/ja.png'],
    ['en', '/all.png'],
  ])('shows the picture for the language %s', (language, url) => {
    enterStore([]);
    TestBed.inject(AppContext).userLang = language;
    const banner = { url: '/all.png', url_ja: '/ja.png' };
    const { componentInstance } = TestBed.createComponent(CategoryBannerComponent, {
      bindings: [inputBinding('cat', () => ({ name: 'Rice', images: { banner } }))],
    });
    expect(componentInstance.bannerUrl()).toBe(url);
  });
});

describe('IsItemVisibleDirective', () => {
  @Component({
    imports: [IsItemVisibleDirective],
    template: '<b isItemVisible id="1" data-cat-id="0"></b>',
  })
  class Card {}

  it('reports each item once, when more than half of its card has been seen', () => {
    let notify!: (entries: object[]) => void;
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(callback: typeof notify) {
          notify = callback;
        }
        observe() {}
        unobserve() {}
      },
    );
    const { store, orderContext } = enterStore(items);
    orderContext.availableCategories = store.menu!.categories;
    const seen: string[] = [];
    const trackViewItem: AnalyticsService['trackViewItem'] = (item, category, group) =>
      void seen.push(`${category?.name} ${group?.name} ${item.name}`);
    Object.assign(TestBed.inject(AnalyticsService), { trackViewItem });

    const target = TestBed.createComponent(Card).nativeElement.firstChild;
    const show = (intersectionRatio: number) => notify([{ target, intersectionRatio }]);
    [0.4, 0.5, 0.55, 1, 0, 1].forEach(show);
    expect(seen).toEqual(['Mains Mains Item 1']);
    vi.unstubAllGlobals();
  });
});
