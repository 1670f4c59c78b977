/*
 * Sets up the app's core services for a test, with HTTP requests held for the test to answer and
 * preferences kept in two maps. `startCore()` returns the very stores that the storage service
 * loads, so a test can fill them beforehand or look at what was written. Reads and writes are
 * promises as on a device; `settle()` gives them time to finish.
 */
import { LocationStrategy } from '@angular/common';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { type Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { NumberedHistory } from '../app/core/routing/numbered-history';
import { NativeStorageService } from '../app/core/storage/native-storage.service';
import { KolvexPreferencesPlugin, PreferencesPlugins } from '../app/core/storage/preferences-plugins';
import { StorageService } from '../app/core/storage/storage.service';
import { type ContextRecord, pageGlobal } from '../app/model/page-global';

/** A preferences store of the shell, kept in memory. */
export class MemoryPreferences implements KolvexPreferencesPlugin {
  /**
   * Open to the tests, which can read or fill it without going through the promises.
   */
  readonly values = new Map<string, string>();

  /**
   * A key that was never set gives null, while a stored empty text stays an empty text.
   */
  async get({ key }: { key: string }) {
    return { value: this.values.get(key) ?? null };
  }
  async set({ key, value }: { key: string; value: string }) {
    this.values.set(key, value);
  }
  async remove({ key }: { key: string }) {
    this.values.delete(key);
  }
  async keys() {
    return { keys: [...this.values.keys()] };
  }
  /**
   * The map holds each value at once, so there is nothing to save later and the three saving calls
   * do nothing.
   */
  async setIsAutoSaveMember() {}
  async setIsAutoSaveNormal() {}
  async saveImmediately() {}
}

/**
 * `plain` and `encrypted` are separate stores: the same key can hold a different value in each.
 */
export interface Core {
  http: HttpTestingController;
  plain: MemoryPreferences;
  encrypted: MemoryPreferences;
}

/** The core services with a fake backend and stores in memory, on a page that has this context. */
export function startCore(context?: ContextRecord, providers: Provider[] = []): Core {
  // Set before any service is created. Without a context the page keeps the one it has.
  if (context) pageGlobal().context = context;
  const stores = { plain: new MemoryPreferences(), encrypted: new MemoryPreferences() };
  // The caller's providers come last, and for the same token the last one wins, so they can
  // replace any of those above.
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: LocationStrategy, useExisting: NumberedHistory },
      provideRouter([]),
      provideTranslateService(),
      { provide: StorageService, useExisting: NativeStorageService },
      { provide: PreferencesPlugins, useValue: { load: async () => stores } },
      ...providers,
    ],
  });
  // This first `inject` fixes the test module: providers can no longer be added afterwards and
  // must be passed as an argument.
  return { http: TestBed.inject(HttpTestingController), ...stores };
}

/** Lets stored values, which are asynchronous, arrive. */
export function settle(ms = 0): Promise<void> {
  // A timeout runs after the promises that are already resolved, so even 0 ms lets a chain of them
  // finish. Under faked timers it waits until the clock is moved.
  return new Promise((resolve) => setTimeout(resolve, ms));
}
