import { separateKeys } from '../../model/links';
import { LocalStorageHelper } from './local-storage-helper';

declare global {
  interface Window {
    /** What signs in and has come with an address. The page's first script shares nothing else with the app. */
    addressKeys?: Record<string, string>;
  }
}

/** Brings the keys over a reload. */
const STORE = 'addressKeys';

/** Takes the secrets out of the page's address, before any script of others can read it there. */
export function takeAddressKeys(): void {
  window.addressKeys ??= LocalStorageHelper.getSessionStorage<Record<string, string>>(STORE) ?? {};
  const address = cleanAddress(location.href);
  // Modals need the state of their entry after a reload.
  if (address !== location.href) history.replaceState(history.state, '', address);
}

/** An address that the app is led to, without its secrets. Those that sign in take the place of an earlier link's. */
export function cleanAddress(address: string): string {
  const { address: clean, keys } = separateKeys(address);
  if (Object.keys(keys).length) keep(keys);
  return clean;
}

/** For whoever signs in with it. */
export function addressKey(name: string): string | null {
  return window.addressKeys?.[name] || null;
}

export function hasAddressKeys(): boolean {
  return Object.keys(window.addressKeys ?? {}).length > 0;
}

/** Without a name, all of them. */
export function dropAddressKey(name?: string): void {
  if (hasAddressKeys())
    keep(Object.fromEntries(Object.entries(window.addressKeys!).filter(([key]) => name && key !== name)));
}

function keep(keys: Record<string, string>): void {
  window.addressKeys = keys;
  if (hasAddressKeys()) LocalStorageHelper.setSessionStorage(STORE, keys);
  else LocalStorageHelper.removeSessionStorage(STORE);
}
