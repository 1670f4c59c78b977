import { picture } from '../pictures';
import { DAY, inDays } from './loyalty';
import type { Member } from './member';
import { texts, type Texts } from './texts';

/** Some pages read a picture's `url`, others its `source`. */
export function bothWays(...drawing: Parameters<typeof picture>) {
  const drawn = picture(...drawing);
  return { ...drawn, source: drawn.url };
}

function reward(
  id: number,
  cost: number,
  off: number,
  [emoji, ground]: [string, string],
  name: Texts,
  desc: Texts,
) {
  const images = { default: bothWays(emoji, ground) };
  const discount = { discountId: id, discount: { id, amount: off } };
  return { id, cost, ...texts('name', name), ...texts('desc', desc), images, ...discount };
}

export const greenTea = reward(
  6010,
  100,
  2,
  ['🍵', 'dff0d8'],
  ['Green tea', '綠茶', '緑茶'],
  [
    'Hot or iced. Takes $2 off your order.',
    '冷熱皆可，訂單減 $2。',
    'ホットまたはアイス。ご注文から$2引き。',
  ],
);
export const fiveOff = reward(
  6011,
  300,
  5,
  ['🎟️', 'fde3cf'],
  ['$5 off', '減 $5', '$5引き'],
  [
    'On <b>any order</b>, in the app or at the counter.\nOne coupon for each order.',
    '適用於<b>任何訂單</b>。\n每張訂單限用一張。',
    '<b>すべてのご注文</b>に使えます。\n1回のご注文につき1枚。',
  ],
);
export const ramen = reward(
  6012,
  800,
  14,
  ['🍜', 'fdf0c8'],
  ['A bowl of ramen', '拉麵一碗', 'ラーメン一杯'],
  ['Any broth. Takes $14 off your order.', '任選湯底，訂單減 $14。', 'スープはお好みで。ご注文から$14引き。'],
);
const cake = reward(
  6013,
  0,
  6,
  ['🍰', 'fbe0e6'],
  ['Birthday cake', '生日蛋糕', 'バースデーケーキ'],
  ['A slice of the cake of the day, on us.', '是日蛋糕一件，由我們請客。', '本日のケーキを1ピースどうぞ。'],
);

const fries = reward(
  6014,
  0,
  3,
  ['🍟', 'fbeeb8'],
  ['Fries at the table', '堂食薯條', '店内限定ポテト'],
  ['Only when you dine in.', '只限堂食。', '店内でのご飲食に限ります。'],
);
const dineInFries = { ...fries, discount: { ...fries.discount, modes: ['dinein'] } };

/** Comes with a link's code. */
export const freeDrink = reward(
  6015,
  0,
  3,
  ['🥤', 'dcecf8'],
  ['A free drink', '免費飲品', '無料ドリンク'],
  [
    'Any soft drink. Takes $3 off your order.',
    '任何汽水，訂單減 $3。',
    'ソフトドリンク1杯。ご注文から$3引き。',
  ],
);

/** What points can buy; not by price, as a backend may send them. */
export const pointRewards = [fiveOff, { ...ramen, end: inDays(120) }, greenTea];

type Reward = typeof fiveOff;

export interface Coupon {
  id: number;
  /** Only this brand lists it. */
  brandId?: number;
  reward: Reward;
  create: number;
  start: number;
  expire: number;
  used?: boolean;
  usedDate?: number;
}

function coupon(id: number, reward: Reward, startsIn: number) {
  const start = inDays(startsIn);
  const dates = { create: Math.min(start, Date.now()), start, expire: start + 30 * DAY };
  return { id, name: reward.name, rewardId: reward.id, reward, qrcode: `COUPON-${id}`, ...dates };
}

const firstCoupons = (): Coupon[] => [
  coupon(6021, cake, 7),
  coupon(6020, fiveOff, -10),
  { ...coupon(6022, greenTea, -20), used: true, usedDate: inDays(-6) },
  coupon(6023, ramen, -35),
  { ...coupon(6024, dineInFries, -3), brandId: 53 },
];

/** By the member's record, so that an account which starts anew has its first coupons again. */
const coupons = new WeakMap<Member, Coupon[]>();
let lastId = 60_000;

export function couponsOf(member: Member): Coupon[] {
  const list = coupons.get(member) ?? (member.membership?.['referralCode'] ? firstCoupons() : []);
  coupons.set(member, list);
  return list;
}

export function giveCoupon(member: Member, reward: Reward): Coupon {
  const given = coupon(++lastId, reward, 0);
  couponsOf(member).push(given);
  return given;
}
