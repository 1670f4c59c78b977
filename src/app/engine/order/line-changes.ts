import { OrderItem } from '../../model/items/order-item';

/** A text key with its values. */
export interface ChangeText {
  key: string;
  values: { name: string; was?: string };
}

/** What the guest has to read about a line before ordering it. */
export function changesOf(line: OrderItem): ChangeText[] {
  const { was = {}, lost = [], asks } = line.changes ?? {};
  const items = OrderItem.getFlattenItems(line, true);
  return [
    ...Object.entries(was).flatMap(([id, was]) => {
      const item = items.find((each) => `${each.id}` === id);
      return item
        ? [{ key: 'byod.components.cart.line-renamed', values: { was, name: item.lookup('name') } }]
        : [];
    }),
    ...lost.map((name) => ({ key: 'byod.components.cart.line-lost', values: { name } })),
    ...(asks ? [{ key: 'byod.components.cart.line-asks', values: { name: asks } }] : []),
  ];
}
