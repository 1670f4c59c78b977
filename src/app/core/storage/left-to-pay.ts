import { LocalStorageHelper } from './local-storage-helper';
import { type Post, isOpen, readPosts } from './posts';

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

/** What this tab has posted last was made of this cart; the fee of a membership, say, of none. */
export function noteSentCart(cartId = ''): void {
  LocalStorageHelper.setSessionStorage(CART_KEY, cartId);
}

/**
 * While a payment page stands open, another tab may order the same cart. A tab that the way back has opened knows no cart: there it is the
 * last order of the store or food court, unless any payment is still open. Whoever comes after that member has left sees none of it.
 */
export function findOrderOfSentCart(placeId: unknown): Post | undefined {
  const cartId = LocalStorageHelper.getSessionStorage<string>(CART_KEY);
  const posts = readPosts().filter((post) => {
    const { cart, sent, deviceTime = 0, place, isPlaced, hasLeft } = post;
    if (!sent || hasLeft || !(isPlaced || isOpen(post))) return false;
    if (cartId !== null) return cart === cartId;
    const isHere = `${Object.values(place ?? {})[0]}` === `${placeId}`;
    return Date.now() - deviceTime < LONGEST_PAYMENT && (isHere || !isPlaced);
  });
  return posts.every(({ isPlaced }) => isPlaced) ? posts.at(-1) : undefined;
}
