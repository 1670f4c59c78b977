import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { IconComponent } from '../pictures/icon.component';

type Id = number | string;

/** A guest types on after the click, while the dialog is on its way. The first field that takes the keys ends this. */
function followKeys(): () => string {
  let typed = '';
  const follow = ({ key, target, ctrlKey, metaKey }: KeyboardEvent) => {
    if (target instanceof HTMLInputElement) end();
    else if (key.length === 1 && !ctrlKey && !metaKey) typed += key;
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
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button
      type="button"
      class="search-btn icon-button"
      [attr.aria-label]="'ux.action.search' | translate"
      (click)="searchClicked()"
    >
      <app-icon source="mat" name="search" [size]="20" />
    </button>
  `,
})
export class SearchButtonComponent {
  readonly brandId = input<Id | null>();
  readonly storeId = input<Id | null>();
  readonly mode = input<string | null>();

  private readonly routingService = inject(RoutingService);
  private readonly deepLinkService = inject(DeepLinkService);

  searchClicked(): void {
    const opensElsewhere = this.routingService.canOpenSdkBrowser({
      storeId: this.storeId(),
      mode: this.mode(),
      brandId: this.brandId(),
      deeplink: { openSearchItemDialog: true },
      appendUrl: 'confirmedMode=false&confirmedStore=false',
    });
    if (opensElsewhere) return;
    const url = this.routingService.getCurrentRoute();
    if (url.includes('/home')) {
      this.deepLinkService.addPendingOpenSearchItemDialog();
      this.routingService.navigateByUrl('#ordering', url);
    } else {
      this.routingService.navigateModal('order/dialog/search-item', { takeTyped: followKeys() });
    }
  }
}
