import { LocalStorageHelper } from '../../core/storage/local-storage-helper';

const KEY = 'cartKeptFor';
/** The way back from a gateway stays in the browser's history, and may be opened again. */
const REMEMBERED = 10;

const remembered = () => LocalStorageHelper.getLocal<string[]>(KEY) ?? [];

/** Marks what no cart is known for, as a sale or a bill: on whatever way its payment ends, also after a reload, the cart stays. */
export function keepCartAfter(orderId: number | string | undefined): void {
  if (!orderId) return;
  const others = remembered().filter((id) => id !== String(orderId));
  LocalStorageHelper.setLocal(KEY, [...others, String(orderId)].slice(-REMEMBERED));
}

export function isCartKeptAfter(orderId: number | string): boolean {
  return remembered().includes(String(orderId));
}
