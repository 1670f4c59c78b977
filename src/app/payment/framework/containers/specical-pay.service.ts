/*
 * Keeps two records in storage, a pending order and one to be verified, and opens the order's page
 * once the server says it is paid. Saving reduces an order to a small record. Showing reads it
 * back, checks brand and age, asks the server and then clears it. Failures of reading, removing
 * and asking turn into null or nothing, so callers need not catch them.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';
import { DataService } from '../../../core/http/data.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { StorageService } from '../../../core/storage/storage.service';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { pageGlobal } from '../../../model/page-global';

export interface PendingOrderRecord {
  id: number;
  brandId: number;
  storeId: number;
  /** Epoch milliseconds. */
  create: number;
  expire?: number;
}

export interface VerifyOrderRecord extends PendingOrderRecord {
  verifyUrl: string;
}

/**
 * All fields are optional because recordOf decides whether there is enough to remember.
 */
type UnpaidOrder = Partial<VerifyOrderRecord> & { paid?: boolean };

/**
 * In milliseconds, 1,200,000. Both limits count from the order's creation, not from when it was
 * saved.
 */
const PENDING_VALID_FOR = 20 * 60_000;
const VERIFY_VALID_FOR = 60 * 60_000;

/** Remembers the order for which the guest went to another app: this one may be started anew before they are back. */
@Injectable({ providedIn: 'root' })
export class SpecicalPayService {
  static readonly PENDING_ORDER_KEY = 'pending-order-kolvex';
  static readonly VERIFY_ORDER_KEY = 'verify-order-kolvex';

  private readonly dataService = inject(DataService);
  private readonly routingService = inject(RoutingService);
  private readonly storage = inject(StorageService);

  savePendingOrder(order: UnpaidOrder): Promise<PendingOrderRecord | null> {
    return this.save(SpecicalPayService.PENDING_ORDER_KEY, recordOf(order));
  }

  saveVerifyOrder(order: UnpaidOrder): Promise<VerifyOrderRecord | null> {
    const [record, { verifyUrl }] = [recordOf(order), order];
    // Without a verifyUrl nothing is written, and a record saved earlier stays.
    return this.save(
      SpecicalPayService.VERIFY_ORDER_KEY,
      record && verifyUrl ? { ...record, verifyUrl } : null,
    );
  }

  clearPendingOrder(): Promise<void> {
    return this.remove(SpecicalPayService.PENDING_ORDER_KEY);
  }

  clearVerifyOrder(): Promise<void> {
    return this.remove(SpecicalPayService.VERIFY_ORDER_KEY);
  }

  getPendingOrder(): Promise<PendingOrderRecord | null> {
    return this.storage
      .getStorage<PendingOrderRecord>(SpecicalPayService.PENDING_ORDER_KEY)
      .catch(() => null);
  }

  getVerifyOrder(): Promise<VerifyOrderRecord | null> {
    return this.storage.getStorage<VerifyOrderRecord>(SpecicalPayService.VERIFY_ORDER_KEY).catch(() => null);
  }

  async fetchPendingOrder(id?: number | string): Promise<PlacedOrder | null> {
    if (!id) return null;
    return answerOf(this.dataService.get<PlacedOrder>(`/api/v1/menu/order/${id}.json`, { locale: 'multi' }));
  }

  async fetechVerifyOrder(verifyUrl?: string): Promise<PlacedOrder | null> {
    if (!verifyUrl) return null;
    // The answer is a list, of which only the first order counts; an empty one gives null.
    return (await answerOf(this.dataService.postWithParams<PlacedOrder[]>(verifyUrl, {})))?.[0] ?? null;
  }

  /** Opens the remembered order if it has been paid in the meantime. */
  async showPendingOrder(): Promise<boolean | null> {
    // Null means that the brand is not known yet, so nothing was checked; false means that there
    // was no order to open.
    if (!pageGlobal().context?.brandId) return null;
    const record = await this.getPendingOrder();
    // Leaves the record in storage: an order of brand 20 waits while the page shows brand 10.
    if (!isUsable(record)) return false;
    // An order that is too old is not asked about, and goes on as if it were unpaid.
    const order = isFresh(record, PENDING_VALID_FOR) ? await this.fetchPendingOrder(record.id) : null;
    if (isPaidHere(order)) this.open(record, false);
    // The record gets one chance: it goes whether the order was paid, unpaid, too old or could not
    // be fetched.
    await this.clearPendingOrder();
    return isPaidHere(order);
  }

  /** The remembered order, if it is paid. It stays remembered until it is opened. */
  async canShowVerifyOrder(navigate = false, known?: PlacedOrder | null): Promise<PlacedOrder | null> {
    const record = await this.getVerifyOrder();
    if (!isUsable(record) || !record.verifyUrl) return null;
    // An order that the caller already has saves the request.
    const order = known ?? (await this.fetechVerifyOrder(record.verifyUrl));
    // The age is taken after the answer, so the time spent waiting counts too.
    const canShow = isPaidHere(order) && isFresh(record, VERIFY_VALID_FOR);
    if (canShow && navigate) this.open(record, true);
    // Only an order that could be shown but was not opened stays, so that a later call can open
    // it.
    if (!canShow || navigate) await this.clearVerifyOrder();
    return canShow ? order : null;
  }

  private open({ storeId, id }: PendingOrderRecord, replaceUrl: boolean): void {
    const queryParams = { back: false, clearOrder: true };
    this.routingService.navigate(`/order/store/${storeId}/order/${id}`, { queryParams, replaceUrl });
  }

  private async save<T>(key: string, record: T | null): Promise<T | null> {
    if (!record) return null;
    // The record is read back, so the caller gets null if it was not kept.
    await this.storage.setStorage(key, record);
    // The store keeps quiet about a write that fails.
    return this.storage.getStorage<T>(key).catch(() => null);
  }

  private remove(key: string): Promise<void> {
    return this.storage.removeItem(key).catch(() => undefined);
  }
}

/**
 * An id of 0 counts as missing, as does any other empty field. A paid order gives null, since
 * there is nothing left to wait for.
 */
function recordOf({ id, brandId, storeId, create, expire, paid }: UnpaidOrder): PendingOrderRecord | null {
  return id && storeId && brandId && create && !paid ? { id, brandId, storeId, create, expire } : null;
}

/**
 * Compared as text, so 10 and '10' are the same brand. Without the first check, a missing brand on
 * both sides would match as 'undefined'.
 */
function isOfThisBrand({ brandId }: { brandId?: number }): boolean {
  return !!brandId && `${brandId}` === `${pageGlobal().context?.brandId}`;
}

/**
 * Storage may hold an incomplete record, so the fields are checked again despite their type.
 */
function isUsable<T extends PendingOrderRecord>(record: T | null): record is T {
  return !!record?.id && !!record.storeId && !!record.create && isOfThisBrand(record);
}

function isFresh({ create }: PendingOrderRecord, validFor: number): boolean {
  const age = Date.now() - create;
  // Both ends count as fresh. With the limit of 20 minutes, 19 minutes (1,140,000) pass and 21
  // (1,260,000) do not. A creation time ahead of this device's clock gives a negative age and is
  // refused.
  return age >= 0 && age <= validFor;
}

/**
 * The brand is checked on the server's order too, not just on the record.
 */
function isPaidHere(order: PlacedOrder | null): boolean {
  return !!order?.paid && isOfThisBrand(order);
}

/**
 * An empty answer and a failed request both give null, so callers treat an unknown state like an
 * unpaid order.
 */
function answerOf<T>(request: Observable<T>): Promise<T | null> {
  return firstValueFrom(request).then(
    (answer) => answer ?? null,
    (error: { status?: number }) => {
      // The address may carry a token.
      console.warn('The state of an order is not known:', error?.status);
      return null;
    },
  );
}
