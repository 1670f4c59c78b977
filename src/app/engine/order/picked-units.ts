import { cloneItem } from '../../model/items/copies';
import type { Item, ItemGroup } from '../../model/items/item';
import { partnerOf } from '../../model/items/modifier-units';
import type { Order } from '../../model/order/order';
import type { Menu } from '../../model/store/store';

/**
 * A placed order lists only the units beyond those that come with a dish. This gives it the quantities that a guest picks, by today's
 * menu, so that it can be ordered again.
 */
export function restorePickedUnits(menu: Menu, order: Order): void {
  for (const { groups } of order.orderitems)
    groups.forEach((group, at) => {
      restoreGroup(menu, group);
      if (at > 0) fillUp(group, menu.gmap?.[group.id]);
    });
}

function restoreGroup(menu: Menu, group: ItemGroup): void {
  const offered = menu.gmap?.[group.id]?.items ?? [];
  for (const item of group.items) {
    item.baseQty = offered.find(({ id }) => id === item.id)?.baseQty ?? 0;
    item.quantity += item.baseQty;
    item.mgroups?.forEach((modifiers) => restoreGroup(menu, modifiers));
  }
  const isListed = (item: Item | undefined) => group.items.some(({ id }) => id === item?.id);
  const leftOut = offered.filter(
    (item) => item.baseQty > 0 && item.absentId && !isListed(item) && isListed(partnerOf(item, offered)),
  );
  group.items.push(...leftOut.map((item) => withUnits(item, 0)));
}

/** Of a set's choices those are missing that cost nothing more. */
function fillUp(group: ItemGroup, offered: ItemGroup | undefined): void {
  const chosen = () => group.items.reduce((sum, { quantity }) => sum + quantity, 0);
  for (const item of offered?.items ?? [])
    if (item.baseQty > 0 && chosen() < offered!.min && !group.items.some(({ id }) => id === item.id))
      group.items.push(withUnits(item, item.baseQty));
}

function withUnits(item: Item, quantity: number): Item {
  return Object.assign(cloneItem(item), { quantity });
}
