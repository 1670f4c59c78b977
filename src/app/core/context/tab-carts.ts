import type { Order } from '../../model/order/order';
import type { PlacedOrder } from '../../model/order/placed-order';
import { isSameOrder } from '../../model/order/same-order';
import { LocalStorageHelper } from '../storage/local-storage-helper';

/** Of the tab. */
const CARTS = 'carts';
/** Of the device: when the last order of a store and mode has ended. */
const ENDED = 'endedCarts';

type Id = string | number;

export interface SavedCart {
  order: Order;
  saved: number | null;
}

export const cartKey = (storeId: Id | null | undefined, mode: string | null | undefined) =>
  `${storeId} ${mode}`;

const keyOf = (order: Order | PlacedOrder) => cartKey(order.storeId, order.type);

const endings = () => LocalStorageHelper.getLocal<Record<string, number>>(ENDED) ?? {};

/** Nothing that has been ordered in another tab meanwhile. */
const unlessEnded = (cart?: SavedCart) =>
  cart && (cart.saved ?? 0) >= (endings()[keyOf(cart.order)] ?? 0) ? cart : undefined;

/** The carts of this tab, also after a reload. The device has only one for a brand, which may be another tab's by now. */
export class TabCarts {
  /** As the tab has saved it last. */
  private own?: SavedCart;
  /** Those that stayed behind at another store or mode: the way back must not lose them. An order that is placed ends them. */
  private readonly left: Map<string, SavedCart>;

  constructor() {
    const stored = LocalStorageHelper.getSessionStorage<{ own?: SavedCart; left: SavedCart[] }>(CARTS);
    this.own = stored?.own;
    this.left = new Map(stored?.left.map((cart) => [keyOf(cart.order), cart]));
  }

  /** That of a food court is kept apart anyway. */
  keep(order: Order): void {
    if (order.courtId) return;
    this.own = { order, saved: Date.now() };
    this.write();
  }

  leave(cart: SavedCart): void {
    this.left.set(keyOf(cart.order), cart);
    this.write();
  }

  hasLeft(key: string): boolean {
    return this.left.has(key);
  }

  findLeft(key: string): SavedCart | undefined {
    return unlessEnded(this.left.get(key));
  }

  findOwn(key: string): SavedCart | undefined {
    const { own } = this;
    return own && keyOf(own.order) === key ? unlessEnded(own) : undefined;
  }

  /** It is the order in work again. */
  takeBack(key: string): void {
    if (this.left.delete(key)) this.write();
  }

  forget(paid: PlacedOrder): void {
    for (const [key, { order }] of this.left) if (isSameOrder(order, paid)) this.left.delete(key);
    this.write();
  }

  /** A gateway may lead back into a new tab, which knows the cart only as the device's. */
  end(paid?: PlacedOrder, stored?: Order | null): void {
    const ended = endings();
    for (const order of [paid, this.own?.order ?? stored]) if (order) ended[keyOf(order)] = Date.now();
    LocalStorageHelper.setLocal(ENDED, ended);
    this.clear();
  }

  clear(): void {
    this.own = undefined;
    this.left.clear();
    this.write();
  }

  private write(): void {
    LocalStorageHelper.setSessionStorage(CARTS, { own: this.own, left: [...this.left.values()] });
  }
}
