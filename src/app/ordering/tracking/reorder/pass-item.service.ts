import { Injectable } from '@angular/core';
import type { OrderItem } from '../../../model/items/order-item';
import type { PlacedOrder } from '../../../model/order/placed-order';

/** Carries what is to be repeated to a mini-program's ordering page. */
@Injectable({ providedIn: 'root' })
export class PassItemService {
  order?: PlacedOrder;
  orderItemData?: OrderItem;
}
