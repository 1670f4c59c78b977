import { Injectable } from '@angular/core';

/** Services of lazily loaded features by role name, for code that can't name their classes. */
@Injectable({ providedIn: 'root' })
export class LazyService {
  static readonly loadedModules: Record<string, unknown> = {};
  static readonly loadedServices: Record<string, unknown> = {};

  setService(name: string, instance: unknown): void {
    LazyService.loadedServices[name] = instance;
  }

  getService<T = unknown>(name: string): T | undefined {
    return LazyService.loadedServices[name] as T | undefined;
  }
}
