import { Injectable } from '@angular/core';

export type LazyModuleName = 'byod' | 'directory' | 'crm' | 'native';

/** Loads a feature's module and creates it once, so that its services are in the registry. */
@Injectable({ providedIn: 'root' })
export class LazyLoadService {
  lazyLoad(_name: LazyModuleName, _callback?: (loader: LazyLoadService) => void): Promise<void> {
    throw new Error('not built yet');
  }
}
