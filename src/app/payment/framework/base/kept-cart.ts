import { LocalStorageHelper } from '../../../core/storage/local-storage-helper';

const KEY = 'cartKeptFor';
/** The way back from a gateway stays in the browser's history, and may be opened again. */
const REMEMBERED = 10;

const remembered = () => LocalStorageHelper.getLocal<string[]>(KEY) ?? [];

/** Marks an order that was not made of the cart. The backend and the wallet apps lead back from it as from any other. */
export function keepCartAfter(orderId: number | string | undefined): void {
  if (orderId) LocalStorageHelper.setLocal(KEY, [...remembered(), String(orderId)].slice(-REMEMBERED));
}

export function isCartKeptAfter(orderId: string): boolean {
  return remembered().includes(orderId);
}
