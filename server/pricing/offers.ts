import { texts, type Texts } from '../data/texts';
import { picture } from '../pictures';
import { grant, type Bill } from './bill';
import { readList } from './lines';

interface OfferPlan {
  id: number;
  name: Texts;
  hint: Texts;
  about?: Texts;
  emoji: string;
  /** In cents: what it takes off, and the least that the dishes must come to. */
  off: number;
  from: number;
  storeIds: number[];
}

const MONTH = 30 * 24 * 60 * 60 * 1000;

/** They stay after use. */
const plans: OfferPlan[] = [
  {
    id: 7121,
    name: ['$3 birthday treat', '$3 生日禮遇', '$3 バースデー特典'],
    hint: ['On any order', '適用於任何訂單', 'すべてのご注文に'],
    about: [
      '<p>Happy birthday! <b>One reward</b> for each order.</p>',
      '<p>生日快樂！每張訂單限用<b>一項獎賞</b>。</p>',
      '<p>お誕生日おめでとうございます。1回のご注文につき<b>特典は1つ</b>です。</p>',
    ],
    emoji: '🎂',
    off: 300,
    from: 0,
    storeIds: [712],
  },
  {
    id: 7122,
    name: ['$1 thank-you', '$1 答謝禮', '$1 ご愛顧特典'],
    hint: ['On any order', '適用於任何訂單', 'すべてのご注文に'],
    emoji: '💐',
    off: 100,
    from: 0,
    storeIds: [402, 712],
  },
  {
    id: 7123,
    name: ['$20 off a feast', '盛宴減 $20', 'パーティー$20引き'],
    hint: ['For orders of $100 or more', '訂單滿 $100 適用', '$100以上のご注文に'],
    emoji: '🎉',
    off: 2000,
    from: 10_000,
    storeIds: [712],
  },
];

function offerOf({ id, name, hint, about, emoji }: OfferPlan) {
  const reward = {
    id,
    ...texts('name', name),
    ...texts('hint', hint),
    ...(about && texts('desc', about)),
    images: { default: picture(emoji, 'fde3cf') },
    discount: { id },
  };
  return { id, ...texts('name', name), rewardId: id, expire: Date.now() + MONTH, reward };
}

/** Every member holds these. */
export function isStandingOffer(id: unknown): boolean {
  return plans.some((plan) => plan.id === Number(id));
}

/** Takes off the offers that a member has chosen, and tells which others the order could use. */
export function applyOffers(bill: Bill): void {
  const held = bill.member?.membership
    ? plans.filter(({ storeIds }) => storeIds.includes(bill.store.id))
    : [];
  if (!held.length) return;
  const usable = held.filter(({ from }) => bill.total >= from);
  const chosen = readList(bill.order['offers']).map(({ id }) => Number(id));
  const used = usable.filter(({ id }) => chosen.includes(id));
  for (const { id, name, off } of used)
    grant(bill, {
      id,
      ...texts('name', name),
      amount: off,
      conditions: [{ type: 'reward', code: `${id}` }],
      benefits: [{ type: 'amount', amount: off / 100 }],
      allowZeroTotal: true,
    });
  Object.assign(bill.answer, {
    offers: used.map(offerOf),
    availableOffers: usable.map(offerOf),
    unavailableOffers: held.filter((plan) => !usable.includes(plan)).map(offerOf),
  });
}
