import { Injectable } from '@angular/core';
import { pageGlobal } from '../../model/page-global';
import type { Store } from '../../model/store/store';
import type { Settings } from './settings';
import { valueAt } from './value-at';

type Tree = Record<string, unknown>;

/**
 * Answers which value a setting has here: the context's configuration, overlaid by that of the store last entered. Receipts of other stores
 * go by it, too.
 */
@Injectable({ providedIn: 'root' })
export class SettingManager {
  merged: Tree = {};
  private store?: Store;
  private form?: unknown;

  constructor() {
    this.initByContext();
  }

  /** The value at the dotted path. Null and missing give the default; false and 0 are values. */
  get<Key extends keyof Settings>(key: Key): Settings[Key]['type'] | undefined;
  get<Key extends keyof Settings>(key: Key, defaultValue: Settings[Key]['default']): Settings[Key]['type'];
  get(key: string, defaultValue?: unknown): unknown {
    return valueAt(this.merged, key.replace(/^basic\./, '')) ?? defaultValue;
  }

  /** A tree of its own: what one store brings must not reach the next through the context's record. */
  initByContext(extra: object = {}): void {
    const { config, brand, form } = pageGlobal().context ?? {};
    this.merged = { ...config?.data, ...extra, brand, form };
  }

  setStoreMenu(store: Store): void {
    this.store = store;
    this.form = undefined;
    const config = (store.menu as { config?: object } | undefined)?.config;
    this.initByContext(config);
    Object.assign(this.merged, { menu: store.menu?.settings, pos: store.pos }, config);
  }

  /** The settings as they are in a store that the guest is only choosing. */
  ofStore(store: Store): SettingManager {
    const settings = new SettingManager();
    settings.setStoreMenu(store);
    return settings;
  }

  /** The order session may bring a form of its own. */
  setForm(form: unknown): void {
    if (!form) return;
    this.form = form;
    this.merged['form'] = form;
  }

  /** Another context document has arrived; the store that was entered stays in force. */
  contextChanged(): void {
    const { form } = this;
    if (this.store) this.setStoreMenu(this.store);
    else this.initByContext();
    this.setForm(form);
  }
}
