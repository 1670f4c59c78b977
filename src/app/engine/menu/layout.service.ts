import { Injectable } from '@angular/core';
import type { Item } from '../../model/items/item';

/** How the ordering screens present categories, items and sets. */
@Injectable({ providedIn: 'root' })
export class LayoutService {
  declare layout?: 'default' | 'sticky';
  declare gridType?: 'SINGLE_CAT' | 'MULTI_CAT' | 'MULTI_CAT_FLAT';
  declare catLayout?: string;
  declare itemLayout?: string;
  declare setLayout?: string;
  declare subLayout?: 'order-default' | 'order-sidecat';
  declare catMode?: boolean;
  declare gridColumns?: number;

  /** Chooses the layout from the screen and the settings of the menu. */
  pickLayout(): void {
    throw new Error('not built yet');
  }

  getSetLayout(item: Item): string | undefined {
    return (item.setLayout as string | null) ?? this.setLayout;
  }
}
