import { Injectable, Injector, type Type, createNgModule, inject } from '@angular/core';
import { LAZY_CODE, type LazyModuleName } from './lazy-code-table';
import { LazyService } from './lazy.service';

export type { LazyModuleName };

/** Loads a feature's module and creates it once, so that its services are in the registry. */
@Injectable({ providedIn: 'root' })
export class LazyLoadService {
  private readonly injector = inject(Injector);
  private readonly code = inject(LAZY_CODE, { optional: true });

  async lazyLoad(name: LazyModuleName, callback?: (loader: LazyLoadService) => void): Promise<void> {
    const load = this.code?.[name];
    if (!load) return;
    // Callers during a load wait for the same one.
    const loaded = LazyService.loadedModules;
    try {
      if (!loaded.has(name))
        loaded.set(
          name,
          load().then((module) => this.create(module)),
        );
      await loaded.get(name);
    } catch (error) {
      loaded.delete(name);
      throw error;
    }
    callback?.(this);
  }

  private create(module: Type<unknown>): unknown {
    return createNgModule(module, this.injector).instance;
  }
}
