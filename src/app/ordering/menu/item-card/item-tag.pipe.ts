import { Pipe, PipeTransform, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import type { Badge } from '../../../model/store/store-records';
import { findPublished } from './card-facts';

/** The published badge behind a tag text or a badge id. */
@Pipe({ name: 'itemTag' })
export class ItemTagPipe implements PipeTransform {
  private readonly orderContext = inject(OrderContext);

  transform(value: string | number): Badge | undefined {
    return findPublished(this.orderContext.menu?.badges, value);
  }
}
