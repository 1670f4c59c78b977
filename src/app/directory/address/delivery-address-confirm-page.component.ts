import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DELIVERY, DirectoryContext } from '../../core/context/directory-context';
import { RoutingService } from '../../core/routing/routing.service';
import type { Address } from '../../model/member/member-records';
import { screenParts } from '../../ui/widgets/screen-parts';
import { DirectoryContextManager } from '../directory-context-manager';
import { DirectoryService } from '../directory.service';

/** A last look at the address before the menu opens. */
@Component({
  selector: 'app-delivery-address-confirm-page',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [title]="'directory.pages.delivery-address-confirm-page.title' | translate" />
    <div class="ui-body px-4">
      @if (address) {
        <p class="ui-row mx-auto max-w-100 text-base">
          <app-icon source="mat" name="place" />
          <span class="ui-row-text"
            >{{ address.name }}<span class="ui-note">{{ address.full }}</span></span
          >
        </p>
      }
    </div>
    <footer class="ui-action-bar">
      <button type="button" class="ui-btn ui-btn-primary" [disabled]="!address" (throttleClick)="confirm()">
        {{ 'buttons.confirm' | translate }}
      </button>
    </footer>
  `,
})
export default class DeliveryAddressConfirmPageComponent {
  protected readonly address =
    inject(RoutingService).getAuxInput<{ address?: Address }>()?.address ??
    inject(DirectoryContext).tempState.deliveryAddress ??
    null;

  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly directoryService = inject(DirectoryService);

  protected confirm(): void {
    this.directoryContextManager.setSelectedMode(DELIVERY);
    this.directoryContextManager.setSelectedDeliveryAddress(this.address);
    void this.directoryService.confirmAndNavigateToStartOrder();
  }
}
