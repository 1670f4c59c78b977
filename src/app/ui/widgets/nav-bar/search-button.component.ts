import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { screenParts } from '../screen-parts';

type Id = number | string;

/** A guest types on after the click, while the dialog is on its way. The first field that takes the keys ends this. */
function followKeys(button: EventTarget | null): () => string {
  let typed = '';
  const follow = (event: KeyboardEvent) => {
    const { key, target, ctrlKey, metaKey } = event;
    if (target instanceof HTMLInputElement) return end();
    if (key.length !== 1 || ctrlKey || metaKey) return;
    // Between two words the space would tap the button again, which still has the focus.
    if (typed && target === button) event.preventDefault();
    typed += key;
  };
  const end = () => removeEventListener('keydown', follow);
  addEventListener('keydown', follow);
  return () => {
    end();
    return typed;
  };
}

/** Opens the item search, wherever ordering goes on. */
@Component({
  selector: 'app-search-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      class="search-btn icon-button"
      [attr.aria-label]="'ux.action.search' | translate"
      (click)="searchClicked($event.currentTarget)"
    >
      <app-icon source="mat" name="search" [size]="20" />
    </button>
  `,
})
export class SearchButtonComponent {
  readonly brandId = input<Id | null>();
  readonly storeId = input<Id | null>();
  readonly mode = input<string | null>();

  private readonly orderContext = inject(OrderContext);
  private readonly routingService = inject(RoutingService);
  private readonly deepLinkService = inject(DeepLinkService);

  searchClicked(button: EventTarget | null = null): void {
    const opensElsewhere = this.routingService.canOpenSdkBrowser({
      storeId: this.storeId(),
      mode: this.mode(),
      brandId: this.brandId(),
      deeplink: { openSearchItemDialog: true },
      appendUrl: 'confirmedMode=false&confirmedStore=false',
    });
    if (opensElsewhere) return;
    const url = this.routingService.getCurrentRoute();
    if (url.includes('/home') || !this.orderContext.hasMenu) {
      this.deepLinkService.addPendingOpenSearchItemDialog();
      this.routingService.navigateByUrl('#ordering', url);
    } else {
      this.routingService.navigateModal('order/dialog/search-item', { takeTyped: followKeys(button) });
    }
  }
}
