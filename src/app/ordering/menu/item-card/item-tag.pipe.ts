import { Pipe, PipeTransform, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import type { Badge } from '../../../model/store/store-records';
import { findBadge } from './card-facts';

/** The published badge behind a tag text or a badge id. Whoever shows a menu that can be renewed hands it over. */
@Pipe({ name: 'itemTag' })
export class ItemTagPipe implements PipeTransform {
  private readonly orderContext = inject(OrderContext);

  transform(value: string | number, menu = this.orderContext.menu): Badge | undefined {
    return findBadge(
      menu?.badges?.filter(({ published }) => published),
      value,
    );
  }
}
