import { Component } from '@angular/core';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { CartComponent } from '../../cart/cart.component';
import { MenuState } from '../order-page/menu-state';
import { OrderPageComponent } from '../order-page/order-page.component';
import { CartActionComponent } from '../toolbar/cart-action.component';
import { OrderToolbarComponent } from '../../../directory/mode-selector/order-toolbar.component';
import { FavoriteItemGridComponent } from './favorite-item-grid.component';

/** The member's favourite items beside the cart. It shows the menu that the order page has loaded. */
@Component({
  selector: 'app-favorite-item-page',
  imports: [
    AppContainerLayoutComponent,
    CartActionComponent,
    CartComponent,
    FavoriteItemGridComponent,
    OrderToolbarComponent,
  ],
  host: { class: 'block h-full' },
  providers: [MenuState],
  templateUrl: './favorite-item-page.component.html',
  styleUrl: '../order-page/order-page.component.scss',
})
export default class FavoriteItemPageComponent extends OrderPageComponent {
  currentMode?: string | null;

  override ngOnInit(): void {
    this.currentMode = this.navParams.get('mode') ?? this.orderContext.mode ?? this.context.defaultStoreMode;
    this.state.storeId = this.navParams.get('storeId');
    this.state.mode = this.currentMode;
    this.state.loadingMenu = false;
  }

  /** Another store was entered meanwhile: only the page of the menu can bring this one back. */
  override init(): void {
    this.routingService.navigate(`/order/store/${this.state.storeId}/mode/${this.currentMode}`, {
      replaceUrl: true,
    });
  }
}
