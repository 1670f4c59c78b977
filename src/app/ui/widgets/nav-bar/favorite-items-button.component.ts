import { Component, inject } from '@angular/core';
import { DirectoryContext } from '../../../core/context/directory-context';
import { OrderContext } from '../../../core/context/order-context';
import { RoutingService } from '../../../core/routing/routing.service';
import { screenParts } from '../screen-parts';

/** Opens the member's favourite items of the store. */
@Component({
  selector: 'app-favorite-items-button',
  imports: [screenParts],
  template: `
    <button
      type="button"
      class="favorite-items-btn icon-button"
      [attr.aria-label]="'ux.favorite-items-button.label' | translate"
      (click)="openFavorites()"
    >
      <app-icon name="favorite_border" source="mat" [size]="20" />
    </button>
  `,
})
export class FavoriteItemsButtonComponent {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly orderContext = inject(OrderContext);
  private readonly routingService = inject(RoutingService);

  protected openFavorites(): void {
    const { routingService } = this;
    const { storeId } = this.directoryContext.menu;
    if (this.orderContext.hasMenu) routingService.navigate(`/order/store/${storeId}/favorite-item`);
    else routingService.navigateByUrl('#ordering', routingService.getCurrentRoute());
  }
}
