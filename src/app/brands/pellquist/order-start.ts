import { Injector, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { CATERING, DINE_IN, DirectoryContext, TAKEAWAY } from '../../core/context/directory-context';
import { MemberContext } from '../../core/context/member-context';
import { OrderContext } from '../../core/context/order-context';
import { isPlainId } from '../../core/platform/outside-links';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';
import { OrderFlowManager } from '../../engine/flow/order-flow-manager';
import type { Store } from '../../model/store/store';
import type { LinkPlace } from '../crm/link-place';

/** Where the home's order buttons lead: on premise into the store that the guest stands in, else to the choice of one. */
export class OrderStart {
  private readonly context = inject(MemberContext);
  private readonly appContext = inject(AppContext);
  private readonly directory = inject(DirectoryContext);
  private readonly platformService = inject(PlatformService);
  private readonly routingService = inject(RoutingService);
  private readonly injector = inject(Injector);

  constructor(private readonly place: LinkPlace) {}

  private get storeId(): number | string | undefined {
    const id = this.place.storeId ?? this.directory.lastChoice?.storeId;
    return isPlainId(id) ? id : undefined;
  }

  orderClicked(): void {
    const { storeId, place } = this;
    const { brandId, store } = this.context;
    const wanted = place.mode ?? this.appContext.defaultStoreMode;
    if (!this.directory.state?.mode) this.directory.changeState({ mode: wanted });
    if (!this.platformService.isOnPremise() || !storeId) return this.changeStoreClicked();

    const offered = [TAKEAWAY, DINE_IN].filter((mode) => store?.modes?.includes(mode));
    const needsChoice = !place.mode || place.mode === 'pickup';
    if (needsChoice && offered.length > 1) return this.askForMode(store as Store);
    // The brand's usual mode may not be this store's.
    const isWanted = wanted && (!needsChoice || store?.modes?.includes(wanted));
    const mode = isWanted ? wanted : (offered[0] ?? wanted);
    if (!mode) return this.changeStoreClicked();
    this.routingService.navigate(`order/store/${storeId}/mode/${mode}`, {
      queryParams: { brandId, key: place.key, spot: place.spot, back: true },
    });
  }

  changeStoreClicked(): void {
    const { mode, key, spot, storeId } = this.place;
    this.routingService.orderNowHandle({
      brandId: this.context.brandId,
      key,
      spot,
      storeId: this.storeId,
      isStoreHome: !!storeId,
      // At a table there is no other store to go to.
      isElsewhere: !this.directory.menu.spot,
      mode: mode === CATERING ? this.appContext.defaultStoreMode : mode,
    });
  }

  private askForMode(store: Store): void {
    const orderContext = this.injector.get(OrderContext);
    orderContext.store = store;
    orderContext.storeId = store.id;
    this.injector.get(OrderFlowManager).showModeSelector();
  }
}
