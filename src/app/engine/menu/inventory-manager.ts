import { Injectable } from '@angular/core';
import type { Item } from '../../model/items/item';

/** Stock by the backend id or the id of an item. */
export type Inventory = Record<string, number | null | undefined>;

const UNLIMITED = -1;
const PREPARING = -999;
const HIDDEN = -1000;

/** The live stock of the store that is being ordered from. */
@Injectable({ providedIn: 'root' })
export class InventoryManager {
  inventory: Inventory = {};
  version = 0;

  getInv(item: Item): number {
    if (this.isEmpty()) {
      return item.inventory;
    }
    return (
      (item.backendId ? this.getQty(this.inventory, item.backendId) : null) ??
      this.getQty(this.inventory, item.id) ??
      UNLIMITED
    );
  }

  isHidden(item: Item): boolean {
    return this.getInv(item) === HIDDEN;
  }

  isPreparing(item: Item): boolean {
    return this.getInv(item) === PREPARING;
  }

  isSoldout(item: Item, quantity = 1): boolean {
    const stock = this.getInv(item);
    return stock !== UNLIMITED && stock !== PREPARING && (stock <= 0 || quantity > stock);
  }

  isEmpty(): boolean {
    for (const key in this.inventory) {
      if (Object.hasOwn(this.inventory, key)) {
        return false;
      }
    }
    return true;
  }

  getQty(inventory: Inventory, key: string | number): number | null {
    return (Object.hasOwn(inventory, key) ? inventory[key] : null) ?? null;
  }

  isPublish(item: Item): boolean {
    return !this.isHidden(item) && item.published;
  }

  getSoldoutCount(items: Item[], quantity = 1): number {
    return items.filter((item) => this.isSoldout(item, quantity)).length;
  }

  set(inventory: Inventory | null | undefined, version: number): void {
    this.inventory = inventory ?? {};
    this.version = version;
  }

  needUpdate(version: number): boolean {
    return version > this.version;
  }
}
