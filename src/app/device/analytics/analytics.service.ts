import { Injectable } from '@angular/core';

type Id = number | string;

export interface TrackedItem {
  id?: Id;
  backendId?: string | null;
  name?: string;
  price?: number;
  groups?: unknown[] | null;
}

export interface TrackedGroup {
  id?: Id;
  backendId?: string | null;
  name?: string;
}

export interface TrackedLine {
  qty?: number;
  total?: number;
  itemGroups?: { items?: TrackedItem[] }[];
}

export interface TrackedOrder {
  id?: Id;
  grandTotal?: number;
  currency?: string;
  orderItems?: TrackedLine[];
}

/** Tells the page's web analytics what guests do. Never fails and never keeps a caller waiting. */
@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  startedABTest = false;

  setMode(_mode: string | undefined): void {
    return;
  }

  setCurrentStoreId(_id: Id | undefined): void {
    return;
  }

  trackStartOrder(_mode?: string): void {
    return;
  }

  trackSelectMode(_mode?: string): void {
    return;
  }

  trackSelectLocation(): void {
    return;
  }

  trackSelectCategory(_category: TrackedGroup): void {
    return;
  }

  trackViewCategory(_category: TrackedGroup): void {
    return;
  }

  trackSelectItemList(_category: TrackedGroup, _group?: TrackedGroup): void {
    return;
  }

  trackViewItemList(_category: TrackedGroup, _group?: TrackedGroup): void {
    return;
  }

  trackViewItem(_item: TrackedItem, _category?: TrackedGroup, _group?: TrackedGroup): void {
    return;
  }

  trackSelectItem(
    _category: TrackedGroup | undefined,
    _group: TrackedGroup | undefined,
    _item: TrackedItem,
  ): void {
    return;
  }

  trackItemDialogAction(_action: string, _item: TrackedItem): void {
    return;
  }

  trackAddToCart(_line: TrackedLine): void {
    return;
  }

  trackRemoveFromCart(_line: TrackedLine): void {
    return;
  }

  trackViewCart(_order: TrackedOrder): void {
    return;
  }

  trackContinueCheckout(_order: TrackedOrder): void {
    return;
  }

  trackBeginCheckout(_order: TrackedOrder): void {
    return;
  }

  trackAddShippingInfo(_calculated: TrackedOrder, _courier: unknown): void {
    return;
  }

  trackApplyPromoCode(_code: string): void {
    return;
  }

  trackAddContactInfo(): void {
    return;
  }

  trackSelectedPaymentMethod(_method?: string, _gateway?: string, _order?: TrackedOrder): void {
    return;
  }

  trackAddPaymentInfo(
    _descriptor: { method?: string; gateway?: string; sub?: string },
    _order?: TrackedOrder,
  ): void {
    return;
  }

  trackPaymentSuccess(_order: TrackedOrder): void {
    return;
  }

  trackOrderSuccess(_order: TrackedOrder): void {
    return;
  }

  trackPurchase(_order: TrackedOrder): void {
    return;
  }

  trackAccessoriesAction(_action: string, _item: TrackedItem): void {
    return;
  }

  trackLocationStart(): void {
    return;
  }

  trackViewLocationList(): void {
    return;
  }

  trackClickOpenDirectory(): void {
    return;
  }

  trackChangeAdvanceTime(_date: unknown, _startTime: unknown, _endTime: unknown): void {
    return;
  }

  trackLogin(_method: string, _from: string | null = null): void {
    return;
  }

  trackSignUp(_method: string, _from: string | null = null): void {
    return;
  }

  trackClickCompleteProfile(): void {
    return;
  }

  trackViewAds(_ads: TrackedGroup[], _trigger: string): void {
    return;
  }

  trackSelectAd(_ad: TrackedGroup, _trigger: string, _index?: number): void {
    return;
  }

  trackStartAB(): void {
    return;
  }
}
