import { Injectable, inject } from '@angular/core';
import { StorageService } from '../../core/storage/storage.service';

/** Values that the host container reads, and the ordering that runs in it writes. */
@Injectable({ providedIn: 'root' })
export class NativeCommunicateAppSdkService {
  private readonly storage = inject(StorageService);

  /** An empty value removes the key. */
  async setStorage(key: 'directoryState' | 'memberData', value: unknown): Promise<void> {
    await this.storage.setStorage(key, value || null);
  }

  getStorage<T = unknown>(key: 'directoryState' | 'memberData'): Promise<T | null> {
    return this.storage.getStorage<T>(key);
  }
}
