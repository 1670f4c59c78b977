import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { RoutingService } from '../../../core/routing/routing.service';
import { IconComponent } from '../pictures/icon.component';

/** Opens the member's favourite items of the store. */
@Component({
  selector: 'app-favorite-items-button',
  imports: [IconComponent, TranslatePipe],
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
  private readonly context = inject(AppContext);
  private readonly routingService = inject(RoutingService);

  protected openFavorites(): void {
    this.routingService.navigate(`/order/store/${this.context.storeId}/favorite-item`);
  }
}
