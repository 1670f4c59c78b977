import { agreement } from './brands/forkly/agreements';
import { texts, type Texts } from './texts';

export const PERCENT = 20;

function forRole(id: number, role: string, name: Texts, cards: number) {
  return {
    id,
    ...texts('name', name),
    priority: 30 - id,
    enabledStoreIds: [],
    modes: [],
    conditions: [{ type: 'demo', demos: [role] }],
    benefits: [{ type: 'percent', percent: PERCENT, max: cards, paxDiscountable: true }],
  };
}

/** For the context of a brand in the Philippines, and for the menus of its stores. */
export const idCardDiscounts = [
  forRole(20, 'elder', ['Senior citizen: 20 % off', '長者八折', '高齢者20%オフ'], 2),
  forRole(21, 'disability', ['PWD: 20 % off', '身心障礙人士八折', '障がい者20%オフ'], 4),
];

/** Links under the cards; confirming them accepts all three. */
export const idCardAgreements = [
  agreement(
    730,
    'identity',
    ['Discount Terms', '折扣條款', '割引規約'],
    [
      'A card counts for its holder’s own meal.',
      '證件只適用於持證人本人的餐點。',
      'カードはご本人のお食事にのみ使えます。',
    ],
  ),
  agreement(
    731,
    'identity',
    ['Privacy Notice', '私隱聲明', 'プライバシーについて'],
    [
      'Name and number are printed on the receipt.',
      '姓名與號碼會印在收據上。',
      '氏名と番号はレシートに印字されます。',
    ],
  ),
  agreement(
    732,
    'identity',
    ['Photo Consent', '照片使用同意書', '写真の利用同意'],
    [
      'We only use the photo to check the card.',
      '照片只用於核對證件。',
      '写真はカードの確認にのみ使用します。',
    ],
  ),
].map((record) => ({ ...record, passive: true }));

export const countryPolicy = {
  id: 73,
  ...texts('title', ['Discount cards', '折扣證件', '割引カード']),
  ...texts('body', [
    `<p>Card holders get <strong>${PERCENT} % off their own share</strong>. Please have the card ready when you get your order.</p>`,
    '<p>持證人<strong>本人的餐點享八折</strong>，取餐時請出示證件。</p>',
    `<p><strong>ご本人の分が${PERCENT}%オフ</strong>になります。お受け取りの際にカードをご提示ください。</p>`,
  ]),
  trigger: ['country-policy'],
  periods: null,
};
