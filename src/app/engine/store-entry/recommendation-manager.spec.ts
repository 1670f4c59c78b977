import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../testing/enter-store';
import { InventoryManager } from '../menu/inventory-manager';
import { RecommendationManager } from './recommendation-manager';

describe('RecommendationManager', () => {
  it('recommends what can be ordered now, the best first, and leaves the menu whole', () => {
    const items = [
      { price: 5, rating: 3 },
      { price: 5, rating: 5 },
      { price: 1, rating: 5 }, // an extra, not a dish
      { price: 5, rating: 5, modes: ['dinein'] },
      { price: 5, rating: 5 }, // sold out
      { price: 5, rating: 4, groupIds: [11, 12] },
    ];
    const { store } = enterStore(items);
    TestBed.inject(InventoryManager).set({ 104: 0 }, 1);
    const manager = TestBed.inject(RecommendationManager);
    const recommend = (...more: [kind?: string, max?: number]) =>
      manager.makeRecommendations(store.menu, null, {}, ...more).map(({ item }) => item.id);

    expect(recommend()).toEqual([101, 105, 100]);
    expect(recommend('single', 1)).toEqual([101]);
    expect(recommend('single')).toEqual([101, 100]);
    expect(manager.makeRecommendations(store.menu, null, null)).toEqual([]);
    expect(store.menu!.categories[0].groups[0].parentItems).toHaveLength(items.length);
  });
});
