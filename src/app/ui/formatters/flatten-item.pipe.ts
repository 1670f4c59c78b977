import { Pipe, PipeTransform } from '@angular/core';
import type { Item } from '../../model/items/item';

type Groups = readonly { items?: Item[] | null }[] | null;

/** The items of an order line in one list, each followed by its modifiers. */
@Pipe({ name: 'flattenItem' })
export class FlattenItemPipe implements PipeTransform {
  transform(
    order: { items?: Item[] | null; groups?: Groups } | null | undefined,
    withModifiers = true,
  ): Item[] {
    if (order?.items) return order.items;
    if (!order?.groups?.length) {
      console.warn('the order item input seems to be empty?');
      return [];
    }
    return itemsOf(order.groups).flatMap((item) =>
      withModifiers ? [item, ...itemsOf(item.mgroups)] : [item],
    );
  }
}

function itemsOf(groups: Groups | undefined): Item[] {
  return (groups ?? []).flatMap((group) => group.items ?? []);
}
