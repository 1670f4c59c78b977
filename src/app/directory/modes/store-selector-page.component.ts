import { ChangeDetectionStrategy, Component, type OnInit, inject } from '@angular/core';
import { OrderFlowManager } from '../../engine/flow/order-flow-manager';
import { OrderManager } from '../../engine/order/order-manager';
import { OrderItem } from '../../model/items/order-item';
import type { Order } from '../../model/order/order';
import { RoundingHelper } from '../../model/rounding-helper';
import type { Store } from '../../model/store/store';
import { screenParts } from '../../ui/widgets/screen-parts';
import { BaseModePage } from './base-mode-page';

interface CartShare {
  grandTotal: number;
  count: number;
}

/** The stores of a food court with what the cart holds of each, to go on at another one. */
@Component({
  selector: 'app-store-selector-page',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A popup takes the size of its page.
  host: { class: 'ui-page min-w-[min(100vw,420px)] bg-surface' },
  template: `
    <app-sub-bar [back]="false" />
    <div class="ui-body flex-auto px-4 pb-4">
      @for (store of stores; track store.id) {
        @let share = mapStore[store.id];
        <button
          type="button"
          class="ui-row ui-choice"
          [attr.aria-current]="'' + store.id === '' + orderContext.storeId"
          (throttleClick)="storeClicked(store)"
        >
          <app-icon name="dinein_ol" />
          <span class="ui-row-text text-base">{{ store | i18n: context.userLang }}</span>
          @if (share && share.grandTotal > 0) {
            <span class="whitespace-nowrap">{{ share.grandTotal | priceDisplay: true : context }}</span>
          }
          @if (share && share.count > 0) {
            <span class="ui-tag ui-tag-brand">{{ share.count }}</span>
          }
        </button>
      }
      <button type="button" class="ui-btn ui-btn-text mt-2 w-full" (throttleClick)="showStoreDetails()">
        {{ 'directory.pages.store-selector-page.show-store-details' | translate }}
      </button>
    </div>
  `,
})
export default class StoreSelectorPageComponent extends BaseModePage implements OnInit {
  stores: Store[] = [];
  readonly mapStore: Record<number, CartShare | undefined> = {};

  private readonly orderManager = inject(OrderManager);
  private readonly orderFlowManager = inject(OrderFlowManager);

  override ngOnInit(): void {
    super.ngOnInit();
    this.directoryContext.cloneStateToTemp();
    const mode = this.orderContext.mode ?? '';
    this.stores = this.context.court?.stores?.filter(({ modes }) => modes?.includes(mode)) ?? [];
    for (const { id } of this.stores) {
      const own = this.orderManager.getOrder()?.subs?.find(({ storeId }) => String(storeId) === String(id));
      if (own) this.mapStore[id] = shareOf(own);
    }
  }

  /** Back from the page for mode and time, which has emptied the choice. */
  ngOnAttach(): void {
    this.directoryContext.cloneStateToTemp();
  }

  storeClicked(store: Store): void {
    this.directoryContextManager.setSelectedStoreId(store);
    this.directoryContextManager.setSelectedMode(this.orderContext.mode ?? null);
    void this.directoryService.confirmAndNavigateToStartOrder();
  }

  showStoreDetails(): void {
    this.orderFlowManager.showCourtModeStoreSelector();
  }
}

/** What a discount has unlocked counts neither as money nor as an item. */
function shareOf({ total, orderitems }: Order): CartShare {
  let [grandTotal, count] = [total ?? 0, 0];
  for (const line of orderitems) {
    if (OrderItem.isUnlockOrderItem(line)) grandTotal -= line.quantity * (line.total ?? 0);
    else count += line.quantity;
  }
  return { grandTotal: RoundingHelper.sum([grandTotal]), count };
}
