import { Pipe, PipeTransform } from '@angular/core';

type Groups<Item> = readonly { items?: Item[] | null }[] | null;

/** The items of an order line in one list, each followed by its modifiers. */
@Pipe({ name: 'flattenItem' })
export class FlattenItemPipe implements PipeTransform {
  transform<Item extends { mgroups?: Groups<Item> }>(
    order: { items?: Item[] | null; groups?: Groups<Item> } | null | undefined,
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

function itemsOf<Item>(groups: Groups<Item> | undefined): Item[] {
  return (groups ?? []).flatMap((group) => group.items ?? []);
}
