import { Injectable } from '@angular/core';

/** An order without food, such as a paid membership. */
export interface CrmOrder {
  brandId?: number;
  type?: string;
  total?: number;
  grandTotal?: number;
  /** Added by the payment page. */
  charge?: object;
  [field: string]: unknown;
}

/** Hands an order from the page that makes it to the page that pays it. Nothing stores or clears it. */
@Injectable({ providedIn: 'root' })
export class OrderService {
  order?: CrmOrder;
}
