import { cloneIG, cloneItem } from '../../model/items/copies';
import { isOverfull } from '../../model/items/group-rules';
import { Item, ItemGroup } from '../../model/items/item';
import { chosenPrice } from '../../model/items/line-total';
import { partnerOf, unitsInGroup, unitsOfModifier } from '../../model/items/modifier-units';
import { OrderItem } from '../../model/items/order-item';
import { RoundingHelper } from '../../model/rounding-helper';
import type { Store } from '../../model/store/store';

/** Two units of one item differ by their moment of creation. */
function itemKey(item: Item): string {
  return `${item.addTime}.${item.id}`;
}

function choiceKey(item: Item, group: ItemGroup, modifier: Item): string {
  return `${itemKey(item)}.${modifier.id}.${group.id}`;
}

/**
 * The modifiers that a guest chooses for the items of one order line; `build` writes them into the line.
 *
 * A modifier can have a partner that stands for its absence ("no onion" for "onion"): choosing one takes out the other.
 */
export class ModifierBuilder {
  /** The menu's items behind the line, as far as they can take modifiers. */
  readonly items: Item[];
  /** For each unit the groups in which something is chosen, with the chosen modifiers. */
  readonly mods: Record<string, ItemGroup[]> = {};
  /** Quantity of each choice. */
  readonly qmap: Record<string, number> = {};
  /** Price of each choice. */
  readonly pmap: Record<string, number> = {};
  /** The modifier chosen in each sub-group; a sub-group takes one. */
  mmap: Record<string, Item | null> = {};

  constructor(
    readonly store: Store,
    readonly orderitem: OrderItem,
    onlyItems?: readonly Item[] | null,
  ) {
    for (const item of OrderItem.getFlattenItems(orderitem)) {
      if (item.mgroups?.length) {
        this.loadChoices(item, item.mgroups);
      } else {
        this.chooseAbsentPartners(item);
      }
    }
    const items = ModifierBuilder.findItems(store, orderitem);
    this.items = onlyItems ? items.filter(({ id }) => onlyItems.some((item) => item.id === id)) : items;
  }

  /** The line's items that can take modifiers: the menu's record of each, told apart by the unit's own `addTime`. */
  static findItems(store: Store, line: OrderItem): Item[] {
    return line.groups.flatMap((group) => {
      const offered = store.menu?.gmap?.[group.id]?.items ?? [];
      return group.items.flatMap((chosen) => {
        const item = offered.find(({ id }) => id === chosen.id);
        return item && Item.isModifiable(item)
          ? [Object.assign(new Item(), item, { addTime: chosen.addTime })]
          : [];
      });
    });
  }

  findItem(modifier: Item): Item | null {
    return this.store.menu?.imap?.[modifier.id] ?? null;
  }

  getQuantity(item: Item, group: ItemGroup, modifier: Item): number {
    return unitsOfModifier(group, modifier, this.chosenIn(item, group));
  }

  has(item: Item, group: ItemGroup, modifier: Item): boolean {
    return this.getQuantity(item, group, modifier) > 0;
  }

  getMGroupQTY(item: Item, group: ItemGroup): number {
    return unitsInGroup(group, this.chosenIn(item, group));
  }

  isOverfull(item: Item, group: ItemGroup): boolean {
    return isOverfull(group, this.chosenIn(item, group));
  }

  /** What all chosen modifiers cost. */
  getTotal(): number {
    return RoundingHelper.sum(Object.values(this.pmap));
  }

  setMod(item: Item, group: ItemGroup, modifier: Item, quantity: number): void {
    const menuEntry = this.findItem(modifier);
    const units = menuEntry ? Math.max(quantity, 0) : quantity;
    const key = choiceKey(item, group, modifier);
    const groups = (this.mods[itemKey(item)] ??= []);
    let chosenGroup = groups.find(({ id }) => id === group.id);

    // "None of it" is a choice of its own for a modifier that has a partner: the kitchen must read it.
    if (units === 0 && !menuEntry?.absentId) {
      delete this.qmap[key];
      delete this.pmap[key];
      if (chosenGroup) {
        chosenGroup.items = chosenGroup.items.filter(({ id }) => id !== modifier.id);
        if (!chosenGroup.items.length) {
          groups.splice(groups.indexOf(chosenGroup), 1);
        }
      }
      return;
    }

    if (!chosenGroup) {
      chosenGroup = cloneIG(group);
      groups.push(chosenGroup);
    }
    let chosen = chosenGroup.items.find(({ id }) => id === modifier.id);
    if (!chosen) {
      chosen = cloneItem(modifier);
      chosenGroup.items.push(chosen);
    }
    chosen.quantity = units;
    this.qmap[key] = units;
    this.pmap[key] = chosenPrice(modifier, units, this.store.currency);
  }

  /** From none of it back to all that is included: the kitchen can't be told of less. */
  plus(item: Item, group: ItemGroup, modifier: Item): void {
    const quantity = this.getQuantity(item, group, modifier);
    const hasRoom = (modifier.max || group.max) > quantity;
    const partner = this.partnerOf(group, modifier);
    if (partner) {
      this.setMod(item, group, partner, 0);
    }
    const more = Math.max(quantity + 1, modifier.baseQty || 0);
    this.setMod(item, group, modifier, hasRoom ? more : quantity);
  }

  minus(item: Item, group: ItemGroup, modifier: Item): void {
    const quantity = this.oneLess(item, group, modifier);
    const partner = quantity === 0 ? this.partnerOf(group, modifier) : undefined;
    if (partner) {
      this.plus(item, group, partner);
    }
    this.setMod(item, group, modifier, quantity);
  }

  canMinus(item: Item, group: ItemGroup, modifier: Item): boolean {
    return this.oneLess(item, group, modifier) < this.getQuantity(item, group, modifier);
  }

  findAbsentItemByAbsentid(modifier: Item, modifiers: readonly Item[]): Item | undefined {
    return partnerOf(modifier, modifiers);
  }

  /** Takes out all choices of the group. What is included is back then. */
  clearForItem(item: Item, group: ItemGroup): void {
    const chosen = this.chosenIn(item, group);
    if (!chosen) {
      return;
    }
    for (const modifier of chosen.items) {
      delete this.qmap[choiceKey(item, group, modifier)];
      delete this.pmap[choiceKey(item, group, modifier)];
    }
    const groups = this.mods[itemKey(item)];
    groups.splice(groups.indexOf(chosen), 1);
  }

  /** Whether the group has room for one more. When it has, the choices of its sub-groups are noted anew. */
  canAdd(item: Item, group: ItemGroup, _modifier?: Item | null): boolean {
    this.mmap = {};
    if (!(group.max > this.getMGroupQTY(item, group))) {
      return false;
    }
    for (const modifier of group.items) {
      if (modifier.mgroup && this.has(item, group, modifier)) {
        this.mmap[modifier.mgroup] = modifier;
      }
    }
    return true;
  }

  clearMmapBykey(subGroup: string): void {
    this.mmap[subGroup] = null;
  }

  /** Makes the modifier the one choice of its sub-group. */
  clearSameMGroup(item: Item, group: ItemGroup, modifier: Item): void {
    const subGroup = modifier.mgroup ?? '';
    const former = this.mmap[subGroup];
    if (former) {
      this.setMod(item, group, former, 0);
    }
    this.mmap[subGroup] = modifier;
  }

  build(): OrderItem {
    for (const item of OrderItem.getFlattenItems(this.orderitem)) {
      const groups = this.mods[itemKey(item)];
      item.mgroups = groups?.length ? groups : null;
    }
    return this.orderitem;
  }

  private chosenIn(item: Item, group: ItemGroup): ItemGroup | undefined {
    return this.mods[itemKey(item)]?.find(({ id }) => id === group.id);
  }

  /** Of what is included the kitchen leaves out all or nothing, and only where the menu has a choice that says so. */
  private oneLess(item: Item, group: ItemGroup, modifier: Item): number {
    const quantity = this.getQuantity(item, group, modifier);
    const isBeyond = quantity > (modifier.baseQty || 0);
    const less = isBeyond ? quantity - 1 : this.partnerOf(group, modifier) ? 0 : quantity;
    return less >= (modifier.min ?? Infinity) ? less : quantity;
  }

  private partnerOf(group: ItemGroup, modifier: Item): Item | undefined {
    return modifier.absentId ? partnerOf(modifier, group.items) : undefined;
  }

  private loadChoices(item: Item, groups: readonly ItemGroup[]): void {
    for (const group of groups) {
      for (const modifier of group.items) {
        if (modifier.mgroup) {
          this.mmap[modifier.mgroup] = modifier;
        }
        this.setMod(item, group, modifier, modifier.quantity);
      }
    }
  }

  private chooseAbsentPartners(item: Item): void {
    for (const group of this.findItem(item)?.mgroups ?? []) {
      for (const modifier of group.items) {
        const partner = modifier.baseQty === 0 ? this.partnerOf(group, modifier) : undefined;
        if (partner) {
          this.plus(item, group, partner);
        }
      }
    }
  }
}
