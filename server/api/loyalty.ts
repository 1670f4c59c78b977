import { activityOf, changePoints } from '../data/loyalty';
import { couponsOf, freeDrink, giveCoupon, pointRewards } from '../data/rewards';
import { ApiError, text, type Routes } from '../http';
import { requireAccount } from './members';

export const loyaltyRoutes: Routes = {
  /** Gives the member the coupon of a code, or of a full stamp card. Answers with a list of {@link Offer}. */
  'POST /api/v1/reward/offer.json': (request) => {
    const { member } = requireAccount(request);
    if (text(request.body['code']).toUpperCase() !== 'FREEDRINK') return { data: [] };
    if (couponsOf(member).some(({ reward }) => reward === freeDrink))
      throw new ApiError(410, 'USED_CODE', 'You have used this code already.');
    return { data: [giveCoupon(member, freeDrink)] };
  },

  /** The member's coupons. Answers with a list of {@link Offer}. */
  'GET /api/v1/crm/offer.json': (request) => {
    const asks = (flag: string) => request.query.get(flag) === 'true';
    const since = Number(request.query.get('queryDate'));
    const data = couponsOf(requireAccount(request).member).filter(
      ({ brandId, used, usedDate = 0, expire }) => {
        if (brandId && brandId !== Number(request.query.get('brandId'))) return false;
        if (used) return asks('includeUsed') && usedDate >= since;
        return expire >= Date.now() || (asks('includeExpired') && expire >= since);
      },
    );
    return { data };
  },

  /** The rewards that points can buy. Answers with a list of {@link Reward}. */
  'GET /api/v1/reward/reward.json': () => ({ data: pointRewards }),

  /** Buys a reward with points, once for each `uuid`. Answers with `membership`: {@link Membership}. */
  'POST /api/v1/reward/redeempoints.json': (request) => {
    const { member } = requireAccount(request);
    const { membership } = member;
    const uuid = text(request.body['uuid']);
    if (uuid && activityOf(member).some((one) => one.uuid === uuid)) return { data: { membership } };
    const reward = pointRewards.find(({ id }) => id === Number(request.body['rewardId']));
    if (!reward) throw new ApiError(400, 'UNKNOWN_REWARD', 'This reward does not exist.');
    const left = Number(membership?.['usablePoints'] ?? 0) - reward.cost;
    if (!membership || left < 0) throw new ApiError(409, 'TOO_FEW_POINTS', 'You do not have enough points.');
    changePoints(membership, -reward.cost);
    giveCoupon(member, reward);
    activityOf(member).unshift({ type: 'redeem', uuid, create: Date.now(), reward, usedPoints: reward.cost });
    return { data: { membership } };
  },

  /** The phone's address for push messages. */
  'POST /api/v1/crm/pushregister.json': ({ body }) => ({ data: { token: text(body['token']) } }),
};
