import { Pipe, PipeTransform } from '@angular/core';
import { OrderItem } from '../../model/items/order-item';

/** Puts the lines that a reward unlocked behind all others, or leaves them out. */
@Pipe({ name: 'resortOrFilterUnlockItem' })
export class ResortOrFilterUnlockItemPipe implements PipeTransform {
  transform(
    lines: readonly (OrderItem | null | undefined)[] | null | undefined,
    hideUnlock = false,
  ): OrderItem[] {
    if (!lines) {
      console.warn('the order item input seems to be empty?');
      return [];
    }
    const present = lines.filter((line) => !!line);
    const others = present.filter((line) => !OrderItem.isUnlockOrderItem(line));
    return hideUnlock ? others : [...others, ...present.filter((line) => OrderItem.isUnlockOrderItem(line))];
  }
}
