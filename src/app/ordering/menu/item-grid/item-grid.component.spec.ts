import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import { makeStore, menuOf } from '../../../../testing/make-store';
import { FavoriteItemService } from '../../../engine/choices/favorite-item.service';
import { LayoutService } from '../../../engine/menu/layout.service';
import type { Json } from '../../../model/data';
import type { Store } from '../../../model/store/store';
import { ItemGridComponent } from './item-grid.component';

describe('ItemGridComponent', () => {
  async function draw(items: Json[] = [{}], menu: Json = {}, displayType = 'MULTI_CAT') {
    TestBed.configureTestingModule({ imports: [ItemGridComponent] });
    await TestBed.compileComponents();
    const entered = enterStore(items, menu);
    entered.orderContext.next('availableCategories', entered.store.menu!.categories);
    TestBed.inject(LayoutService).pickLayout();
    const fixture = TestBed.createComponent(ItemGridComponent);
    fixture.componentRef.setInput('displayType', displayType);
    await fixture.whenStable();
    const grid = fixture.componentInstance;
    const selected = vi.fn();
    const viewWarning = vi.fn();
    grid.selected.subscribe(selected);
    grid.viewWarning.subscribe(viewWarning);
    const [category] = entered.store.menu!.categories;
    const [group] = category.groups;
    const element = fixture.nativeElement as HTMLElement;
    return {
      ...entered,
      fixture,
      element,
      grid,
      selected,
      viewWarning,
      category,
      group,
      items: group.parentItems!,
    };
  }

  const SOLD_OUT = 0;
  const PREPARING = -999;

  it.each([
    ['an item', { inventory: -1 }, 'add', 1],
    ['a sold-out item', { inventory: SOLD_OUT }, 'add', 0],
    ['the minus of a sold-out item', { inventory: SOLD_OUT }, 'remove', 1],
    ['an item that is being prepared', { inventory: PREPARING }, 'add', 0],
    ['the minus of an item that is being prepared', { inventory: PREPARING }, 'remove', 0],
  ] as const)('answers a tap on %s', async (_case, stock, type, taps) => {
    const { grid, selected, category, group, items } = await draw([stock, {}]);
    grid.itemClicked(category, group, items[0], type);
    expect(selected).toHaveBeenCalledTimes(taps);
  });

  it('asks for the check of a locked item instead of adding it', async () => {
    const { element, selected, viewWarning, category, items } = await draw([{ verificationGroupIds: [7] }]);
    element.querySelector<HTMLElement>('.lock')!.click();
    element.querySelector<HTMLElement>('.item-name')!.click();
    expect(viewWarning.mock.calls).toEqual([
      [{ cat: category, item: items[0] }],
      [{ cat: category, item: items[0] }],
    ]);
    expect(selected).not.toHaveBeenCalled();
  });

  it('keeps its cards when the menu is renewed, and shows what has changed', async () => {
    const hot = { id: 1, tag: 'hot', name: 'Spicy', published: true };
    const settings = { quickAlacarte: true };
    const before = await draw([{ price: 5, tags: ['hot'] }], { settings, badges: [hot] });
    const { element, fixture, orderContext, orderManager, category, group, items } = before;
    orderManager.addSingleItem(category, group, items[0], false);
    const text = (css: string) => element.querySelector(css)?.textContent?.trim();
    const show = async (store: Store) => {
      orderContext.setMenu(store);
      orderContext.next('availableCategories', store.menu!.categories);
      await fixture.whenStable();
      return ['.price-box', '.item-tag', '.minus-btn'].map(text);
    };
    expect(await show(before.store)).toEqual(['$ 5', 'Spicy', 'remove']);
    const plus = element.querySelector('.add-btn');

    // The rules of another hour write into the same dishes.
    items[0].price = 6;
    expect(await show(before.store)).toEqual(['$ 6', 'Spicy', 'remove']);
    for (const specialPrice of [4, 3]) {
      Object.assign(items[0], { showSpecialPrice: true, regularPrice: 6, specialPrice });
      await show(before.store);
      expect(text('.special-amount')).toBe(`$ ${specialPrice}`);
    }
    const asks = { id: 90, min: 1, items: [{ id: 91, name: 'Well done' }] };
    const dish = { price: 7, tags: ['hot'], mgroupIds: [90] };
    const menu = { settings, badges: [{ ...hot, name: 'Very spicy' }], groups: [asks] };
    expect(await show(makeStore(menuOf([dish], menu)))).toEqual(['$ 7', 'Very spicy', undefined]);
    expect(element.querySelector('.add-btn')).toBe(plus);
  });

  it('remembers answers for each item in each category', async () => {
    const { grid, category, items } = await draw([{ id: 1, inventory: SOLD_OUT }, { id: 11 }]);
    expect(grid.isVariationsAllSoldout(items[0], Object.assign(category, { id: 12 }))).toBe(true);
    expect(grid.isVariationsAllSoldout(items[1], Object.assign(category, { id: 2 }))).toBe(false);
  });

  it('marks the card of a variation in the order, in its category only', async () => {
    const { grid, orderManager, category, group, items } = await draw([
      { id: 100, parentId: 100 },
      { id: 101, parentId: 100 },
    ]);
    expect(grid.checkSelected(category, items[0])).toBe(false);
    orderManager.addSingleItem(category, group, items[0].variations![0], false);
    expect(grid.checkSelected(category, items[0])).toBe(true);
    expect(
      grid.checkSelected(Object.assign(Object.create(category) as typeof category, { id: 99 }), items[0]),
    ).toBe(false);
  });

  it('puts the available categories into the order of their groups', async () => {
    const menu = {
      catGroup: true,
      categories: [1, 2, 3].map((id) => ({ id, name: `C${id}`, groupIds: [10], published: true })),
      cgroups: [
        { id: 1, name: 'B', categoryIds: [3] },
        { id: 2, name: 'A', categoryIds: [2, 1] },
      ],
    };
    const { fixture, orderContext } = await draw([{}], menu);
    orderContext.initMenuCatGroup();
    orderContext.next('availableCategories', orderContext.availableCategories);
    await fixture.whenStable();
    expect(orderContext.availableCategories!.map(({ id }) => id)).toEqual([3, 2, 1]);
  });

  it('makes room for the words that a menu of names and prices gets while it is open', async () => {
    const { grid, orderContext, items } = await draw();
    const before = grid.rowHeight;
    items[0].desc = 'Slow-cooked';
    orderContext.next('availableCategories', orderContext.availableCategories);
    expect(grid.rowHeight).toBeGreaterThan(before);
  });

  it('sets a favourite, and takes it back', async () => {
    const { grid, items } = await draw();
    const favorites = TestBed.inject(FavoriteItemService);
    const set = vi.spyOn(favorites, 'setBookmarkItem').mockReturnValue(NEVER);
    const remove = vi.spyOn(favorites, 'deleteBookmarkItem').mockReturnValue(NEVER);
    grid.favoriteItemClicked(items[0]);
    favorites.setFavoriteItem(items[0].id);
    grid.favoriteItemClicked(items[0]);
    expect([set.mock.calls, remove.mock.calls]).toEqual([[[items[0].id]], [[items[0].id]]]);
  });

  it('shows one category at a time on a kiosk, as far as it is available', async () => {
    const categories = [1, 2].map((id) => ({ id, name: `C${id}`, groupIds: [id * 10], published: true }));
    const groups = [{ id: 20, name: 'Drinks', items: [{ id: 200, name: 'Tea' }] }];
    const { element, fixture, orderContext } = await draw([{}], { categories, groups }, 'SINGLE_CAT');
    const names = () => [...element.querySelectorAll('.item-name')].map((name) => name.textContent.trim());
    expect(names()).toEqual(['Item 0']);
    orderContext.currentCategory = orderContext.availableCategories![1];
    fixture.changeDetectorRef.markForCheck();
    await fixture.whenStable();
    expect(names()).toEqual(['Tea']);
  });
});
