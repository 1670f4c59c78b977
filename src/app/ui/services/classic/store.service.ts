import { inject, Injectable } from '@angular/core';
import { TimeService } from '../../../core/config/time.service';
import { BaseCrmService } from '../../../core/context/base-crm.service';
import { DirectoryContext } from '../../../core/context/directory-context';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { Store } from '../../../model/store/store';
import { AddressService } from './address.service';
import { ByodTarget, orderPage, shellAddress } from './byod-targets';
import { NativeHandleService } from './native-handle.service';

interface BrandLook {
  colors?: { primary?: string };
  images?: { logo?: { source?: string } };
}

/** The store chosen on the membership pages, and the way from there into ordering. */
@Injectable({ providedIn: 'root' })
export class StoreService extends BaseCrmService {
  currentStore?: Store;
  useLoginPopup = false;

  /** A promotion to take along into ordering. */
  promoType?: string | null;
  promoId?: number | string | null;

  /** The one store that ordering always starts with, when there is such a store. */
  storeId?: number | string;
  mode?: string;
  spot?: string;
  spotKey?: string;

  readonly nativeHandleService = inject(NativeHandleService);
  private readonly addressService = inject(AddressService);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly deepLinkService = inject(DeepLinkService);
  private readonly routingService = inject(CrmRoutingService);
  private readonly timeService = inject(TimeService);

  isSingleStoreMode(): boolean {
    return !!this.storeId && !!(this.mode || this.spot) && this.isValidStore(this.storeId, this.mode);
  }

  /** Also makes the brand's store of this id the current one. */
  isValidStore(storeId: number | string, mode = ''): boolean {
    const isWanted = (store: Store | undefined) => Number(store?.id) === Number(storeId);
    if (!isWanted(this.currentStore)) this.currentStore = this.brandStores().find(isWanted);
    return !!this.currentStore && (!mode || this.hasMode(this.currentStore, mode));
  }

  hasMode(store: Store | null | undefined, mode: string): boolean {
    return !!store?.modes?.includes(mode);
  }

  setCurrentStore(store: Store): void {
    this.currentStore = store;
  }

  setUseLoginPopup(flag: boolean): void {
    this.useLoginPopup = flag;
  }

  getUseLoginPopup(): boolean {
    return this.useLoginPopup;
  }

  setByodPromoItem(type: string, id: number | string): void {
    this.promoType = type;
    this.promoId = id;
  }

  clearByodPromoItem(): void {
    this.promoType = null;
    this.promoId = null;
  }

  isCurrentStoreOpened(): boolean {
    return !!this.currentStore && this.isOpen(this.currentStore);
  }

  isOpen(store: Store): boolean {
    const now = this.timeService.convertNowDateToStoreTimeZone(store.timezone);
    return !store.closed && Store.isOpeningHours(store, now);
  }

  /** Hands the guest over to ordering in the current store. */
  openByod(mode = '', spot = '', key = ''): void {
    const store = this.currentStore;
    if (!store || (mode && !this.hasMode(store, mode))) return;
    const member = { ...this.context.member };
    if (mode === 'delivery') {
      const address = this.addressService.getSelectAddress();
      if (!address?.id) {
        console.log('missing address id');
        return;
      }
      Object.assign(member, { address });
      // Ordering reads the confirmed choice, and drops an address that was chosen for another store.
      const choice = { mode, storeId: store.id, store: null, deliveryAddress: address };
      this.directoryContext.tempState = { asap: true, ...this.directoryContext.state, ...choice };
      this.directoryContext.applyTempState();
    }
    const target = { storeId: store.id, mode, spot, key };
    if (this.nativeHandleService.hasOrderingView()) {
      const url = shellAddress(this.configs.getApi(), target, this.context.userLang, this.sessionForShell());
      this.nativeHandleService.openByod(url, member);
      return;
    }
    this.openOrderPage(target, store, member);
  }

  /** The page is part of this app and has the session already, so the address needs none. */
  private openOrderPage(target: ByodTarget, store: Store, member: object): void {
    const { promoType, promoId } = this;
    if (promoType === 'Offer' && promoId) {
      this.deepLinkService.addPendingCrmOffer(undefined, false, 'order', promoId);
    }
    const { path, query } = orderPage(target);
    const { colors, images } = (this.context.brand ?? {}) as BrandLook;
    this.routingService.navigate(path, {
      queryParams: query,
      state: {
        store,
        storeId: store.id,
        promoType,
        promoId,
        member,
        preloader: true,
        preLoaderColor: colors?.primary,
        logoSrc: images?.logo?.source,
        fromStandardCrm: true,
        autoNextClick: true,
        isApp: false,
      },
    });
    this.clearByodPromoItem();
  }

  private brandStores(): Store[] {
    return this.context.brand?.stores ?? [];
  }

  /** A suspended membership orders as a guest. */
  private sessionForShell(): string | null {
    const { status = 'active' } = this.context.membership ?? {};
    return status === 'active' || !status ? this.configs.getSessionId() : null;
  }
}
