import { Injectable } from '@angular/core';

/** Services of lazily loaded features by role name, for code that can't name their classes. */
@Injectable({ providedIn: 'root' })
export class LazyService {
  /** By load name; shared by every instance, as are the services. */
  static readonly loadedModules = new Map<string, Promise<unknown>>();
  static readonly loadedServices = new Map<string, unknown>();

  setService(name: string, instance: unknown): void {
    LazyService.loadedServices.set(name, instance);
  }

  getService<T = unknown>(name: string): T | undefined {
    return LazyService.loadedServices.get(name) as T | undefined;
  }
}
