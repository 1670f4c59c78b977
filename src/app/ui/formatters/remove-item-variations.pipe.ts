import { Pipe, PipeTransform } from '@angular/core';
import { deepCopy } from '../../model/deep-copy';
import type { Item } from '../../model/items/item';

/** Copies of the items that offer no variations. */
@Pipe({ name: 'removeItemVariations' })
export class RemoveItemVariationsPipe implements PipeTransform {
  transform(items: readonly Item[] | null | undefined): Item[] {
    return (items ?? []).map((item) => {
      const copy = deepCopy(item);
      if (copy.variations?.length) copy.variations = [];
      return copy;
    });
  }
}
