import { Injectable } from '@angular/core';
import {
  type KolvexPreferencesPlugin,
  PreferencesPlugins,
  type PreferencesStores,
} from '../../core/storage/preferences-plugins';
import { inShell } from '../../core/platform/shell';

/** The preferences stores of the phone shell; their code is loaded only there. */
@Injectable({ providedIn: 'root' })
export class ShellPreferences extends PreferencesPlugins {
  private stores?: Promise<PreferencesStores>;

  override load(): Promise<PreferencesStores> {
    return inShell() ? (this.stores ??= this.loadPlugins()) : super.load();
  }

  private async loadPlugins(): Promise<PreferencesStores> {
    const [{ Capacitor, registerPlugin }, { Preferences }] = await Promise.all([
      import('@capacitor/core'),
      import('@capacitor/preferences'),
    ]);
    const name = 'KolvexPreferences';
    const { encrypted } = await super.load();
    return {
      plain: Preferences,
      encrypted: Capacitor.isPluginAvailable(name)
        ? registerPlugin<KolvexPreferencesPlugin>(name)
        : encrypted,
    };
  }
}
