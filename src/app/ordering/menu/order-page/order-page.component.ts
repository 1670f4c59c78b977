import { Component, Injector, inject } from '@angular/core';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { AppContainerLayoutComponent } from '../../../ui/widgets/app-container-layout.component';
import { ItemGridComponent } from '../item-grid/item-grid.component';
import { CategorySelectComponent } from '../selectors/category-select.component';
import { CategorySideSelectComponent } from '../selectors/category-side-select.component';
import { MenuLoadingComponent } from '../store-status/menu-loading.component';
import { OrderToolbarComponent } from '../toolbar/order-toolbar.component';

/** The menu of a store. */
@Component({
  selector: 'app-order-page',
  imports: [
    AppContainerLayoutComponent,
    CategorySelectComponent,
    CategorySideSelectComponent,
    ItemGridComponent,
    MenuLoadingComponent,
    OrderToolbarComponent,
  ],
  host: { class: 'block h-full' },
  templateUrl: './order-page.component.html',
})
export class OrderPageComponent extends BaseOrderPage {
  layout: 'default' | 'sticky' = 'default';
  subLayout: 'order-default' | 'order-sidecat' = 'order-default';
  gridType = 'MULTI_CAT';
  mode?: string;
  catMode = false;
  loadingMenu = true;
  noService = false;
  private readonly orderContextManager = inject(OrderContextManager);

  constructor() {
    super(inject(Injector));
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const [storeId, mode] = ['storeId', 'mode'].map((name) => this.navParams.get(name));
    this.mode = mode;
    Object.assign(this.orderContext, { storeId, mode });
    this.orderContextManager.getMenuWithSession(storeId, mode).subscribe(([store]) => {
      this.context.store = store;
      this.orderContextManager.recalculateAavailableCategories();
      this.orderManager.createOrder(store, mode, {}, this.context.member);
      this.layoutService.pickLayout();
      this.layout = this.layoutService.layout!;
      this.subLayout = this.layoutService.subLayout!;
      this.gridType = this.layoutService.gridType!;
      this.loadingMenu = false;
      this.dialogService.dismissPreLoader();
    });
  }
}
