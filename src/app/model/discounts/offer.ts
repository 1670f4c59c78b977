import { Data, type ImageMap, Json } from '../data';
import type { OrderItem } from '../items/order-item';
import type { Order } from '../order/order';
import { Discount } from './discount';
import { toOfferData, toRewardData } from './offer-json';

/** What a member can redeem. */
export class Reward extends Data {
  class = 'Reward';
  declare id: number;
  declare name?: string;
  declare hint?: string;
  declare published?: boolean;
  declare backendId?: string;
  declare price?: number;
  /** In points. */
  declare cost?: number;
  /** May hold markup. */
  declare desc?: string;
  /** Not after. */
  declare end?: number;
  declare images?: ImageMap;
  /** Without it the reward is redeemed at the counter alone. */
  declare discountId?: number;
  /** The discount that an order gets: `id`. */
  declare discount?: Discount;
  declare extra?: { alone?: boolean };

  override toProperty(key: string, value: unknown): unknown {
    return key === 'discount' ? Data.toData(Discount, value as Json) : value;
  }

  findPromo_discount(order: Order): Discount | null | undefined {
    if (!order.promotions) {
      return null;
    }
    const promotion = order.promotions.find((entry) => entry.id === this.discount?.id);
    if (!promotion) {
      Data.log('no promotion for the reward', this.id);
    }
    return promotion;
  }

  static toRewardData(reward: Reward): Json {
    return toRewardData(reward);
  }
}

/** A reward or coupon that the guest takes into an order. */
export class Offer extends Data {
  class = 'Offer';
  declare id: number;
  declare name?: string;
  declare hint?: string;
  /** The backend's own spelling. */
  declare publihed?: boolean;
  declare backendId?: string;
  declare campaignId?: number;
  declare rewardId?: number;
  /** What staff scan to redeem it. */
  declare qrcode?: string;
  declare create?: number;
  /** Not before. */
  declare start?: number;
  declare expire?: number;
  declare used?: boolean;
  declare usedDate?: number;
  /** Lines as plain records. */
  orderitems: OrderItem[] = [];
  declare reward?: Reward;

  override toProperty(key: string, value: unknown): unknown {
    return key === 'reward' ? Data.toData(Reward, value as Json) : value;
  }

  static toOffersData(offers: Offer[]): Json[] {
    return offers.map(toOfferData);
  }

  static toOfferData(offer: Offer): Json {
    return toOfferData(offer);
  }
}

const isBetween = (start: number | undefined, end: number | undefined, now = Date.now()): boolean =>
  (start ?? now) <= now && now <= (end ?? now);

export function isAvailableOffer(record: { start?: number; expire?: number }): boolean {
  return isBetween(record.start, record.expire);
}

export function isAvailableReward(record: { start?: number; end?: number }): boolean {
  return isBetween(record.start, record.end);
}
