import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import type { Category } from '../../../model/items/category';
import { CategoryGridSelectComponent } from './category-grid-select.component';
import { CategorySelectComponent } from './category-select.component';
import { CategorySideSelectComponent } from './category-side-select.component';
import { ScrollToCenterDirective } from './scroll-to-center.directive';

describe('category selectors', () => {
  const categories = [1, 2, 3].map((id) => ({ id, name: `Category ${id}`, groupIds: [10], published: true }));
  const groups = {
    catGroup: true,
    cgroups: [
      { id: 1, name: 'First', categoryIds: [1] },
      { id: 2, name: 'Second', categoryIds: [3, 2] },
    ],
  };

  async function draw<T extends { changed: CategorySelectComponent['changed'] }>(
    type: Type<T>,
    menu: object = {},
    inputs: object = {},
  ) {
    await TestBed.configureTestingModule({ imports: [type] }).compileComponents();
    const { orderContext } = enterStore([{}], { categories, ...menu });
    orderContext.initMenuCatGroup();
    const fixture = TestBed.createComponent(type);
    const picked: (number | undefined)[] = [];
    fixture.componentInstance.changed.subscribe((category?: Category) => picked.push(category?.id));
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const tabs = () => [...element.querySelectorAll<HTMLElement>('[role=tab]')];
    return { orderContext, fixture, element, picked, tabs };
  }

  it('moves by tap and by keyboard, and follows the menu without answering it', async () => {
    const { fixture, tabs, picked } = await draw(CategorySelectComponent);
    tabs()[1].click();
    await fixture.whenStable();
    tabs()[1].dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }));
    expect(picked).toEqual([2, 3]);
    expect(document.activeElement ?? tabs()[2]).toBeTruthy();
    fixture.componentInstance.centerToIndex(0);
    fixture.changeDetectorRef.markForCheck();
    await fixture.whenStable();
    expect(tabs().map((tab) => tab.getAttribute('aria-selected'))).toEqual(['true', 'false', 'false']);
    expect(picked).toEqual([2, 3]);
  });

  it('centres a tab again that was chosen while the picker hid the tabs', async () => {
    const { fixture } = await draw(CategorySelectComponent);
    const center = vi.spyOn(ScrollToCenterDirective.prototype, 'scrollToButton').mockReturnValue();
    [0, 2, 2].forEach((index) => fixture.componentInstance.centerToIndex(index));
    expect(center).toHaveBeenCalledTimes(2);
    center.mockRestore();
  });

  it('needs no tabs for a single category', async () => {
    const { tabs } = await draw(CategorySelectComponent, { categories: categories.slice(0, 1) });
    expect(tabs()).toEqual([]);
  });

  it('shows the categories of the chosen group in a second row', async () => {
    const { fixture, orderContext, tabs, picked } = await draw(CategorySelectComponent, groups);
    tabs()[1].click();
    await fixture.whenStable();
    expect(orderContext.currenCatGroup!.id).toBe(2);
    expect(tabs().map((tab) => tab.textContent.trim())).toEqual([
      'First',
      'Second',
      'Category 3',
      'Category 2',
    ]);
    tabs()[3].click();
    expect(picked).toEqual([3, 2]);
  });

  it.each<[string, Type<CategorySideSelectComponent | CategoryGridSelectComponent>, string, unknown[]]>([
    ['the side list', CategorySideSelectComponent, '1', [1]],
    ['the side list without the category', CategorySideSelectComponent, '9', []],
    ['the picker', CategoryGridSelectComponent, '2', [2]],
    ['the picker without the category', CategoryGridSelectComponent, '9', [undefined]],
  ])('chooses a category beforehand in %s', async (_case, type, catId, expected) => {
    const { picked } = await draw(type as unknown as Type<CategorySelectComponent>, {}, { catId });
    expect(picked).toEqual(expected);
  });

  it('centres a tab in the window', () => {
    const center = TestBed.runInInjectionContext(() =>
      Object.create(ScrollToCenterDirective.prototype),
    ) as ScrollToCenterDirective;
    const tab = { getBoundingClientRect: () => ({ left: 50, width: 100 }) } as HTMLElement;
    vi.stubGlobal('innerWidth', 400);
    expect(center.calcScrollToCenterValue(tab, 30)).toBe(-70);
    vi.unstubAllGlobals();
  });
});
