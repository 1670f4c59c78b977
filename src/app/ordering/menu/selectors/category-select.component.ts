import { NgTemplateOutlet } from '@angular/common';
import { Component, OnInit, inject, output, viewChild } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { MenuService } from '../../../engine/menu/menu.service';
import { Data } from '../../../model/data';
import type { Category } from '../../../model/items/category';
import { RowArrowsComponent } from '../../../ui/widgets/lists/row-arrows.component';
import { ScrollToCenterCopyDirective } from './scroll-to-center-copy.directive';
import { ScrollToCenterDirective } from './scroll-to-center.directive';
import { TabStripComponent } from './tab-strip.component';

/** The tabs over the menu: one for each category, or a row of category groups above the categories of one group. */
@Component({
  selector: 'app-category-select',
  imports: [
    NgTemplateOutlet,
    RowArrowsComponent,
    ScrollToCenterCopyDirective,
    ScrollToCenterDirective,
    TabStripComponent,
  ],
  host: { class: 'block bg-surface shadow-card' },
  template: `
    @if (isCatGroupLayout()) {
      @if (orderContext.cgroups!.length > 1) {
        <div class="relative">
          <app-tab-strip
            #groups
            scrollToCenter
            kind="cat-group"
            [records]="orderContext.cgroups!"
            [selectedIndex]="cgroupSelectedIndex"
            [language]="context.userLang"
            [picture]="ownPicture"
            (focusChange)="onCatGroupTabChanged($event)"
          />
          <ng-container *ngTemplateOutlet="arrows; context: { $implicit: groups.element }" />
        </div>
        <div class="relative">
          <app-tab-strip
            #categories
            scrollToCenterCopy
            [records]="groupCategories()"
            [selectedIndex]="cgroupCatSelectedIndex"
            [language]="context.userLang"
            [picture]="ownPicture"
            (focusChange)="onGroupCatTabChanged($event)"
            (tapped)="entered.emit(groupCategories()[cgroupCatSelectedIndex])"
            (keydown.tab)="enter($event, groupCategories()[cgroupCatSelectedIndex])"
          />
          <ng-container *ngTemplateOutlet="arrows; context: { $implicit: categories.element }" />
        </div>
      }
    } @else if ((orderContext.availableCategories?.length ?? 0) > 1) {
      <div class="relative">
        <app-tab-strip
          #categories
          scrollToCenter
          nameClass="cat-name"
          [records]="orderContext.availableCategories!"
          [selectedIndex]="selectedIndex"
          [language]="context.userLang"
          [picture]="missingPicture"
          (focusChange)="onTabChanged($event)"
          (tapped)="entered.emit(orderContext.availableCategories![selectedIndex])"
          (keydown.tab)="enter($event, orderContext.availableCategories![selectedIndex])"
        />
        <ng-container *ngTemplateOutlet="arrows; context: { $implicit: categories.element }" />
      </div>
    }

    <ng-template #arrows let-row>
      @defer (when navBarService.isPageDrawn() && platformService.isDesktop()) {
        <app-row-arrows class="[&>.ui-dim]:hidden [&>button]:size-8" [row]="row" />
      }
    </ng-template>
  `,
})
export class CategorySelectComponent extends BaseOrderComponent implements OnInit {
  readonly changed = output<Category>();
  /** The guest leaves the tabs for the dishes of this category. */
  readonly entered = output<Category>();

  selectedIndex = 0;
  cgroupSelectedIndex = 0;
  cgroupCatSelectedIndex = 0;

  /** The brand's picture for categories without one. */
  protected defaultUrl: string | null = null;
  protected readonly ownPicture = (record: object) => Data.getImage(record, 'default');
  protected readonly missingPicture = (record: object) => (this.ownPicture(record) ? null : this.defaultUrl);

  private readonly menuService = inject(MenuService);
  private readonly firstRow = viewChild(ScrollToCenterDirective);
  private readonly secondRow = viewChild(ScrollToCenterCopyDirective);

  ngOnInit(): void {
    this.defaultUrl = this.menuService.getDefaultImage(true, this.orderContext.brand, 0);
  }

  centerToIndex(index: number): void {
    if (this.isCatGroupLayout()) return;
    // The menu starts with the first tab in its place, and looking for it would hold up the first items.
    const isStart = !index && !this.selectedIndex;
    this.selectedIndex = index;
    if (!isStart) this.firstRow()?.scrollToCenter(index);
  }

  initCatGroupSelectedIndex(groupIndex: number, categoryIndex: number): void {
    this.cgroupSelectedIndex = groupIndex;
    this.cgroupCatSelectedIndex = categoryIndex;
  }

  /** The second row waits until it holds the categories of the chosen group. */
  catGroupTabsCenterToIndex(): void {
    if (!this.isCatGroupLayout()) return;
    this.firstRow()?.scrollToCenter(this.cgroupSelectedIndex, 200);
    this.secondRow()?.scrollToCenter(this.cgroupCatSelectedIndex, 500);
  }

  protected groupCategories(): Category[] {
    const group = this.orderContext.currenCatGroup;
    return group ? this.findGroupCats(group).filter((category) => !!category) : [];
  }

  /** The way to the first category leads through what stands above it, such as the recommendations. */
  protected enter(event: Event, category?: Category): void {
    if (!category || category.id === this.orderContext.availableCategories?.[0]?.id) return;
    event.preventDefault();
    this.entered.emit(category);
  }

  protected onTabChanged(index: number): void {
    const category = this.orderContext.availableCategories?.[index];
    this.selectedIndex = index;
    if (category) this.changed.emit(category);
  }

  protected onCatGroupTabChanged(index: number): void {
    const group = this.orderContext.cgroups?.[index];
    this.cgroupSelectedIndex = index;
    if (!group) return;
    this.orderContext.currenCatGroup = group;
    this.cgroupCatSelectedIndex = 0;
    this.secondRow()?.scrollToCenter(0, 20);
    const category = this.findCatById(group.categoryIds[0]);
    if (category) this.changed.emit(category);
  }

  protected onGroupCatTabChanged(index: number): void {
    this.cgroupCatSelectedIndex = index;
    const category = this.groupCategories()[index];
    if (category) this.changed.emit(category);
  }
}
