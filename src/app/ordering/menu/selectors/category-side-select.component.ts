import {
  ChangeDetectionStrategy,
  Component,
  OnInit,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { MenuService } from '../../../engine/menu/menu.service';
import type { Category } from '../../../model/items/category';
import { RedrawService } from '../../../ui/services/redraw';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The categories as a list beside the menu. On phones it is narrow: large letters grow only as far as the words still fit. */
@Component({
  selector: 'app-category-side-select',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block', '[class.hidden]': "layoutService.subLayout !== 'order-sidecat'" },
  template: `
    <nav
      [attr.aria-label]="'byod.components.category-side-select.title' | translate"
      [class]="isCatGroupLayout() ? 'cat-group-side-menu-layout' : 'cat-container'"
    >
      @for (block of blocks(); track $index) {
        <div [class.cat-grp-container]="block.group">
          @if (block.group; as group) {
            <h2
              class="cat-grp-name overflow-hidden px-px pt-4 pb-2 text-center text-[min(0.75rem,3.6vw)]/[1.33] font-semibold text-ellipsis text-ink-soft tablet:text-xs desktop:px-3 desktop:text-start desktop:text-sm"
            >
              {{ group | i18n: context.userLang }}
            </h2>
          }
          @for (category of block.categories; track category.id) {
            @let position = block.positions[$index];
            @let isSelected = position === selectedIndex();
            <button
              type="button"
              class="cat-button block w-full border-b border-line transition-colors {{
                isSelected ? 'selected-cat bg-primary-800 text-(--PC800)' : 'unselected-cat bg-surface'
              }}"
              [attr.aria-current]="isSelected || null"
              (click)="categoryClicked(category, position); entered.emit(category)"
            >
              <span
                class="div-one-cat flex flex-col items-center gap-1 px-px py-2 desktop:flex-row desktop:px-2 desktop:gap-3 desktop:text-start"
              >
                <span class="cat-img-box w-12 flex-none">
                  <app-img
                    class="rounded-md"
                    fallback="prefix"
                    background="var(--sunken)"
                    [content]="category"
                    [src]="logoUrl"
                    [pw]="400"
                  />
                </span>
                <span
                  class="cat-name line-clamp-2 max-w-full text-[min(0.6875rem,3.4vw)]/[1.45] text-ellipsis hyphens-auto tablet:text-xs desktop:text-sm"
                  [class.font-semibold]="isSelected"
                  >{{ category | i18n: context.userLang }}</span
                >
              </span>
            </button>
          }
        </div>
      }
    </nav>
  `,
})
export class CategorySideSelectComponent extends BaseOrderComponent implements OnInit {
  readonly scrollIndex = input<number | undefined>(0);
  /** Category to choose at once. */
  readonly catId = input<string | number | null>();
  readonly changed = output<Category>();
  /** The guest has chosen it, and goes on to its dishes. */
  readonly entered = output<Category>();

  /** Follows the scrolling, and a tap before that. */
  protected readonly selectedIndex = linkedSignal(this.scrollIndex);
  /** One block for each category group, or one with all categories. */
  protected readonly blocks = computed(() => {
    this.redraws();
    const all = this.orderContext.availableCategories ?? [];
    const block = (categories: Category[], group?: object) => ({
      group,
      categories,
      positions: categories.map((category) => all.indexOf(category)),
    });
    if (!this.isCatGroupLayout()) return [block(all)];
    return this.orderContext.cgroups!.map((group) =>
      block(
        all.filter(({ id }) => group.categoryIds?.includes(id)),
        group,
      ),
    );
  });
  /** The brand's picture for categories without one. */
  protected logoUrl: string | null = null;

  private readonly menuService = inject(MenuService);
  private readonly redraws = inject(RedrawService).changes;

  constructor() {
    super();
    effect(() => {
      const id = this.catId();
      // The page must not change while it is being drawn.
      if (id) void Promise.resolve().then(() => this.preselect(id));
    });
  }

  ngOnInit(): void {
    this.logoUrl = this.menuService.getDefaultImage(true, this.orderContext.brand, 0);
  }

  protected categoryClicked(category: Category, position: number): void {
    this.selectedIndex.set(position);
    this.changed.emit(category);
  }

  private preselect(id: string | number): void {
    const category = this.findCatById(id);
    if (category) this.categoryClicked(category, this.orderContext.availableCategories!.indexOf(category));
  }
}
