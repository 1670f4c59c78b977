import { Pipe, PipeTransform } from '@angular/core';

/** The price of one item, or of several. */
@Pipe({ name: 'itemPrice' })
export class ItemPricePipe implements PipeTransform {
  transform(item: { price?: number | string } | null | undefined, quantity = 0): number {
    const price = Number(item?.price ?? 0) || 0;
    return quantity > 0 ? price * quantity : price;
  }
}
