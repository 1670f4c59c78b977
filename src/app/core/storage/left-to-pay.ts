import { LocalStorageHelper } from './local-storage-helper';
import { readPosts } from './posts';

const KEY = 'leftToPay';
const CART_KEY = 'sentCart';
/** Payment pages give up sooner, in milliseconds. */
const LONGEST_PAYMENT = 60 * 60_000;

/** The browser or a wallet app leaves for a payment page. The way back may open in another tab. */
export function noteLeftToPay(): void {
  LocalStorageHelper.setLocal(KEY, Date.now());
}

/** Only then can an address speak for a payment page: anybody can write a text into a link. */
export function hasLeftToPay(): boolean {
  const time = Number(LocalStorageHelper.getLocal(KEY));
  return Math.abs(Date.now() - time) < LONGEST_PAYMENT;
}

/** What this tab has posted last was made of this cart. */
export function noteSentCart(cartId: string | undefined): void {
  LocalStorageHelper.setSessionStorage(CART_KEY, cartId);
}

/** While a payment page stands open here, another tab may order the same cart. Whoever comes after that member has left sees none of it. */
export function findOrderOfSentCart() {
  const cartId = LocalStorageHelper.getSessionStorage<string>(CART_KEY);
  const last = readPosts()
    .filter(({ cart, sent }) => sent && !!cart && cart === cartId)
    .at(-1);
  return last?.isPlaced && !last.hasLeft ? last : undefined;
}
