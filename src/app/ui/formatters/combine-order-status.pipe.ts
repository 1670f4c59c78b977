import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { OrderWithStatus, combinedStatus } from './order-status';

/** Impure: the orders of a food-court order change in place while they are followed live. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'combineOrderStatus', pure: false })
export class CombineOrderStatusPipe implements PipeTransform {
  transform(order: OrderWithStatus | null | undefined): string {
    return combinedStatus(order);
  }
}
