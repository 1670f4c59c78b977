import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../core/context/order-context';
import { PlatformService } from '../../core/platform/platform.service';
import type { Item } from '../../model/items/item';

const categoryLists = ['grid', 'list', 'grid3', 'groupCat'];
const columns: Record<string, number | undefined> = { grid: 2, grid3: 3 };

/** How the ordering screens present categories, items and sets. */
@Injectable({ providedIn: 'root' })
export class LayoutService {
  layout?: 'default' | 'sticky';
  gridType?: 'SINGLE_CAT' | 'MULTI_CAT' | 'MULTI_CAT_FLAT';
  catLayout?: string;
  itemLayout?: string;
  setLayout?: string;
  subLayout?: 'order-default' | 'order-sidecat';
  /** The guest picks a category first and then sees its items. */
  catMode?: boolean;
  gridColumns?: number;

  private readonly orderContext = inject(OrderContext);
  private readonly platformService = inject(PlatformService);

  /** Chooses the layout from the screen and the settings of the menu; without a menu nothing changes. */
  pickLayout(): void {
    const menu = this.orderContext.menu;
    if (!menu) {
      return;
    }
    const setting = (name: string, fallback: string) => (menu.settings?.[name] as string | null) ?? fallback;
    const isKiosk = this.platformService.isKiosk();
    const isWide = !isKiosk && !this.platformService.isMobile() && !this.platformService.isTablet();

    this.layout = isWide ? 'sticky' : 'default';
    this.gridType = isKiosk ? 'SINGLE_CAT' : isWide ? 'MULTI_CAT_FLAT' : 'MULTI_CAT';
    this.catLayout = setting('catLayout', 'none');
    this.itemLayout = setting('itemLayout', 'list');
    this.setLayout = setting('setLayout', 'single-page');
    this.subLayout = this.catLayout === 'sideMenu' ? 'order-sidecat' : 'order-default';
    this.catMode = categoryLists.includes(this.catLayout);
    this.gridColumns = columns[this.itemLayout] ?? 1;
  }

  getSetLayout(item: Item): string | undefined {
    return item.setLayout ?? this.setLayout;
  }
}
