import type { Json } from '../data';
import { toOrderItemData } from '../items/item-json';
import type { Offer, Reward } from './offer';

/** Offers and rewards as an order carries them; `publihed` is the backend's own spelling. */
export function toOfferData(offer: Offer): Json {
  return {
    id: offer.id,
    name: offer.name,
    hint: offer.hint,
    publihed: offer.publihed,
    backendId: offer.backendId,
    orderitems: (offer.orderitems ?? []).map((line) => toOrderItemData(line)),
    ...(offer.reward && { reward: toRewardData(offer.reward) }),
    campaignId: offer.campaignId,
    rewardId: offer.rewardId,
  };
}

export function toRewardData(reward: Reward): Json {
  return {
    id: reward.id,
    name: reward.name,
    hint: reward.hint,
    published: reward.published,
    backendId: reward.backendId,
    price: reward.price,
    ...(reward.discount && { discount: { id: reward.discount.id } }),
  };
}
