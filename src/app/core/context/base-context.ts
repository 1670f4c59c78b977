import { inject } from '@angular/core';
import { Observable, take } from 'rxjs';
import type { EventKey, EventValues } from '../events/event-keys';
import { SubscribeService } from '../events/subscribe.service';
import { DataService } from '../http/data.service';
import { PlatformService } from '../platform/platform.service';
import { SentryService } from '../platform/sentry.service';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { decryptText, encryptText, type encryptTextSoon } from '../storage/snapshot-cipher';
import { StorageService } from '../storage/storage.service';

declare global {
  interface Window {
    /** Inside a host container: whether the host lets snapshots be kept. */
    cachedOrderContext?: boolean;
  }
}

/** What a snapshot key is made of. */
export interface SnapshotIds {
  groupId?: number | string | null;
  courtId?: number | string | null;
  brandId?: number | string | null;
}

const SEVEN_DAYS = 604_800_000;

/** How long the device keeps a record. */
export const stampsOf = (saved: number) => ({ saved, expire: saved + SEVEN_DAYS });

/** Base of every part of the session state: keeps snapshots of itself, publishes and listens. */
export abstract class BaseContext {
  /** Key of the snapshot; without one nothing is saved or restored. */
  contextId: string | null = null;

  protected readonly storageService = inject(StorageService);
  protected readonly subscribeService = inject(SubscribeService);
  protected readonly platformService = inject(PlatformService);
  protected readonly sentryService = inject(SentryService);
  protected readonly dataService = inject(DataService);

  /** The fields to save; null removes the stored snapshot. */
  makeSaveData(): object | null {
    return null;
  }

  restoreSavedData(_record: object): void {}

  makeGenericKey(ids: SnapshotIds, type: string, locale = 'multi'): string | null {
    if (!ids.groupId) return null;
    const owner = ids.courtId ? `&courtId=${ids.courtId}` : ids.brandId ? `&brandId=${ids.brandId}` : '';
    return `type=${type}&groupId=${ids.groupId}${owner}&locale=${locale}`;
  }

  save(passphrase?: string | null, encrypt: typeof encryptTextSoon = encryptText): void {
    const key = this.findContextId();
    if (!key) {
      console.log('Nothing saved: the context has no key yet');
      return;
    }
    const record = this.makeSaveData();
    if (!record) {
      void this.storageService.setStorage(key, null);
      return;
    }
    if (this.platformService.isSDK() && !window.cachedOrderContext) return;
    Object.assign(record, stampsOf(Date.now()));
    const value = passphrase ? encrypt(passphrase, JSON.stringify(record)) : record;
    // A record that could not be encrypted leaves the stored one in place.
    if (value) this.writeSnapshot(key, value);
  }

  restore(callback?: ((context: this | null) => void) | null, passphrase?: string | null): void {
    void this.readSnapshot(passphrase).then((record) => callback?.(record ? this : null));
  }

  serialize(value: unknown, withPassphrase: boolean): unknown {
    return withPassphrase ? LocalStorageHelper.serialize(value) : value;
  }

  deserialize(value: unknown, withPassphrase: boolean): unknown {
    return withPassphrase ? LocalStorageHelper.deserialize(value as string | null) : value;
  }

  setData<T>(name: string, value: T): T {
    (this as unknown as Record<string, unknown>)[name] = value;
    return value;
  }

  setLocal(key: string, value: unknown): void {
    LocalStorageHelper.setLocal(key, value);
  }

  getLocal<T = unknown>(key: string): T | null {
    return LocalStorageHelper.getLocal<T>(key);
  }

  /** Sets the context's own field and publishes the value. */
  next<K extends EventKey>(key: K, value: EventValues[K] | null): void {
    this.setData(key, value);
    this.subscribeService.next(key, value);
  }

  bind(keys: readonly EventKey[]): void {
    this.subscribeService.bind(this, keys);
  }

  listen<K extends EventKey>(key: K, once = false): Observable<EventValues[K] | null> {
    const values = this.subscribeService.getObservable(key);
    return once ? values.pipe(take(1)) : values;
  }

  protected writeSnapshot(key: string, value: unknown): void {
    void this.storageService.setStorage(key, value);
  }

  /** The key from the ids of now. */
  protected makeContextId(): string | null {
    return null;
  }

  protected findContextId(): string | null {
    return (this.contextId = this.makeContextId() ?? this.contextId);
  }

  /** Takes over the stored snapshot. One that can't be read, or is no snapshot of this context, counts as none. */
  private async readSnapshot(passphrase?: string | null): Promise<object | null> {
    const key = this.findContextId();
    if (!key) return null;
    try {
      const stored = await this.storageService.getStorage<object | string>(key);
      const text = passphrase && typeof stored === 'string' ? decryptText(passphrase, stored) : null;
      const record = passphrase ? this.deserialize(text, true) : stored;
      if (!record || typeof record !== 'object') return null;
      this.restoreSavedData(record);
      return record;
    } catch (error) {
      console.warn('Cannot restore', key, error instanceof Error ? error.name : '');
      return null;
    }
  }
}
