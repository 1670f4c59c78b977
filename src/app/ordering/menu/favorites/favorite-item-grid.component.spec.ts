import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { FavoriteItemService } from '../../../engine/choices/favorite-item.service';
import { FavoriteItemGridComponent } from './favorite-item-grid.component';

describe('FavoriteItemGridComponent', () => {
  const rice = { id: 100, name: 'Rice', price: 5 };
  const tea = { id: 200, name: 'Tea', price: 2 };

  async function show(favorites: number[]) {
    TestBed.configureTestingModule({ imports: [FavoriteItemGridComponent] });
    await TestBed.compileComponents();
    const entered = enterStore([rice], {
      categories: [
        { id: 1, name: 'Mains', groupIds: [10], published: true },
        { id: 2, name: 'Drinks', groupIds: [20], published: true },
        { id: 3, name: 'Sets', groupIds: [10], published: true },
      ],
      groups: [{ id: 20, name: 'Drinks', items: [tea] }],
    });
    const { orderContext, store } = entered;
    orderContext.availableCategories = store.menu!.categories;
    for (const { groups } of store.menu!.categories) groups[0].parentItems = groups[0].items;
    const service = TestBed.inject(FavoriteItemService);
    service.favoriteItems = favorites;
    const fixture = TestBed.createComponent(FavoriteItemGridComponent);
    const grid = fixture.nativeElement as HTMLElement;
    const names = async () => {
      fixture.changeDetectorRef.markForCheck();
      await fixture.whenStable();
      return [...grid.querySelectorAll('.item-name')].map(({ textContent }) => textContent.trim());
    };
    return { ...entered, service, fixture, grid, names };
  }

  it('shows an item at each of its places, in the order of the favourites', async () => {
    const { names } = await show([200, 100, 999]);
    expect(await names()).toEqual(['Tea', 'Rice', 'Rice']);
  });

  it('takes a card away at once, and puts it back when the favourite could not be removed', async () => {
    const { names, service, fixture, store, grid } = await show([100, 200]);
    const answer = new Subject<null>();
    vi.spyOn(service, 'deleteBookmarkItem').mockReturnValue(answer);
    vi.spyOn(console, 'warn').mockReturnValue();
    fixture.componentInstance.favoriteItemClick(store.menu!.imap!['100']);
    expect(await names()).toEqual(['Tea']);
    answer.error(new Error('offline'));
    expect(await names()).toEqual(['Rice', 'Rice', 'Tea']);
    expect(grid.querySelector('h1')).toBeNull();
  });

  it('starts an order with the item when there is none', async () => {
    const { names, grid, orderManager } = await show([200]);
    await names();
    vi.spyOn(orderManager, 'getOrder').mockReturnValue(null);
    const start = vi.spyOn(TestBed.inject(RoutingService), 'orderNowHandle').mockReturnValue();
    grid.querySelector<HTMLElement>('.item-name')!.click();
    expect(start).toHaveBeenCalledWith(expect.objectContaining({ storeMode: true, brandId: 2 }));
    expect(TestBed.inject(DeepLinkService).getOrderActionsByTarget('orderPage')).toMatchObject([
      { action: 'addItem', params: { itemId: 200, isRecommend: true } },
    ]);
  });
});
