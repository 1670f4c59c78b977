import { Component, type OnInit, Output, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, debounceTime } from 'rxjs';
import { CartService } from '../../../engine/cart/cart.service';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { InventoryService } from '../../../engine/menu/inventory.service';
import { MenuManager } from '../../../engine/menu/menu-manager';
import type { Category } from '../../../model/items/category';
import type { Item, ItemGroup } from '../../../model/items/item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { QuantityStepperComponent } from '../../../ui/widgets/controls/quantity-stepper.component';

/** A guest who ticks several boxes waits for one calculation only. */
const BEFORE_CALCULATING = 1000;

/** Offers sauces, bags and the like at the checkout. They become ordinary lines of the order. */
@Component({
  selector: 'app-accessories',
  imports: [QuantityStepperComponent, screenParts],
  host: { class: 'ui-card py-0' },
  templateUrl: './accessories.component.html',
})
export class AccessoriesComponent extends BaseOrderComponent implements OnInit {
  private readonly cart = inject(CartService);
  private readonly changes = new Subject<void>();

  readonly accessoriesCategory = input.required<Category>();
  @Output() readonly changedTriggerCalculateOrder = this.changes.pipe(debounceTime(BEFORE_CALCULATING));

  protected panelOpenState = !!this.settingManager.get('accessoriesPanelDefaultExpand', false);
  protected accessoriesIg?: ItemGroup;
  protected accessoriesItems: Item[] = [];
  /** By the position of the item. */
  protected accessoriesQty: number[] = [];

  constructor() {
    super();
    const menuManager = inject(MenuManager);
    inject(InventoryService)
      .invChange$.pipe(takeUntilDestroyed())
      .subscribe(() => menuManager.clearAvailableMap());
  }

  ngOnInit(): void {
    this.accessoriesIg = this.accessoriesCategory().groups?.[0];
    this.accessoriesItems = this.accessoriesIg?.items ?? [];
    this.readCounts();
    // The page around is being drawn with the order as it is.
    void Promise.resolve().then(() => this.addDefaults());
  }

  protected changeTotalQty(type: 'add' | 'minus', index: number): void {
    if (!this.takeStore()) return;
    if (type === 'add') this.plus(index);
    else this.minus(index);
  }

  protected checkedAccessories(index: number, checked: boolean): void {
    const item = this.accessoriesItems[index];
    const id = item.backendId || item.id;
    if (!id || !this.takeStore()) return;
    if (checked) this.orderManager.addSingleItemById(id);
    else this.takeOut(id, true);
    this.accessoriesQty[index] = Number(checked);
    this.changes.next();
  }

  protected isSoldout(item: Item): boolean {
    return this.cartService.isSoldout(item);
  }

  /** What is sold out must be able to leave the order, or the order could never be placed. */
  protected canMinus(index: number): boolean {
    const item = this.accessoriesItems[index];
    return this.accessoriesQty[index] > 0 && (this.isSoldout(item) || this.canMinusItem(item));
  }

  private plus(index: number): void {
    const item = this.accessoriesItems[index];
    const all = this.accessoriesQty.reduce((sum, count) => sum + count, 0);
    if (all >= (this.accessoriesIg?.max || Infinity)) return;
    this.analyticsService.trackAccessoriesAction('add', item);
    const obstacle = this.cart.findObstacle({ item, units: 1 });
    // Accessories are not among the units that the store limits.
    if (obstacle && obstacle.reason !== 'order') {
      this.cart.tellObstacle(obstacle, item);
    } else if (this.orderManager.addSingleItemById(idOf(item))) {
      this.accessoriesQty[index]++;
      this.changes.next();
    }
  }

  private minus(index: number): void {
    const item = this.accessoriesItems[index];
    this.analyticsService.trackAccessoriesAction('minus', item);
    this.accessoriesQty[index]--;
    this.takeOut(idOf(item), false);
    this.changes.next();
  }

  private takeOut(id: string | number, wholeLine: boolean): void {
    const place = this.orderManager.reverseLookupItem(id);
    const line = place && this.orderManager.findLineToReduce({ item: place.i, categoryType: place.c.type });
    if (line) this.orderManager.minusOrderItem(line, wholeLine);
  }

  private addDefaults(): void {
    if (!this.takeStore()) return;
    const { groups } = this.accessoriesCategory();
    const given = this.orderManager.order?.wishes?.givenAccessories ?? [];
    const added = this.accessoriesItems.filter(
      (item) =>
        groups.some(({ defaultId }) => defaultId === item.id) &&
        !given.includes(item.id) &&
        !this.orderManager.findOrderItem(item) &&
        !this.isSoldout(item) &&
        this.orderManager.addSingleItemById(item.id),
    );
    if (added.length) {
      this.orderManager.keepWishes({ givenAccessories: [...given, ...added.map(({ id }) => id)] });
      this.changes.next();
    }
    this.readCounts();
  }

  private readCounts(): void {
    const { orderManager } = this;
    this.takeStore();
    this.accessoriesQty = this.accessoriesItems.map((item) =>
      orderManager.findOrderItem(item) ? orderManager.getQuantity(item) : 0,
    );
  }

  /** The items are on this store's menu; in a food court another line's button may have made its own store the active one. */
  private takeStore(): boolean {
    this.orderManager.switchManager(this.orderContext.storeId ?? undefined);
    return !!this.orderManager.order;
  }
}

function idOf(item: Item): string | number {
  return item.id || (item.backendId ?? '');
}
