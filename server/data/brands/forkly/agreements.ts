/*
 * Lists the texts that guests and members are shown or asked to accept, from registration through
 * checkout to deleting an account. One builder gives every record the same base, and the groups
 * below add flags and stores to it. The trigger says at which moment a record applies, and several
 * records may share one, as the three for 'pay' do. The groups are joined into one list at the
 * end, so ids have to be unique across them.
 */
import { texts, type Texts } from '../../texts';

/**
 * Takes one trigger and wraps it in a list. The extra fields come last, so they could switch off
 * `enabled` or replace a text as well as add `passive` or `storeIds`.
 */
export function agreement(id: number, trigger: string, title: Texts, body: Texts, more: object = {}) {
  // The bodies are declared as HTML, and agreement 200 does use a strong tag. A plain '&' or '<'
  // in a new text has to be escaped for that reason.
  const shown = { ...texts('title', title), ...texts('body', body), mime: 'text/html' };
  // At checkout, a map afterwards gives every record storeIds [402], and would override a store
  // given here. That 402 is a store, not the agreement with the same number. The saved-card terms
  // are built alone because they belong to store 504, though they share the trigger
  // 'tokenize-card' with 401.
  return { id, enabled: true, trigger: [trigger], ...shown, ...more };
}

/** One of each kind that the way to paying knows. */
const atCheckout = [
  agreement(
    400,
    'summary',
    ['Allergens', '致敏原', 'アレルゲン'],
    [
      'Our kitchen handles nuts, egg and shellfish.',
      '本店廚房會處理果仁、蛋及貝類。',
      '当店の厨房ではナッツ、卵、甲殻類を扱っています。',
    ],
  ),
  agreement(
    401,
    'tokenize-card',
    ['Card storage', '儲存信用卡', 'カードの保存'],
    [
      'Your card is kept by the gateway, never by us.',
      '信用卡資料只由支付平台保存。',
      'カード情報は決済会社のみが保管します。',
    ],
  ),
  agreement(
    402,
    'pay',
    ['Terms of sale', '銷售條款', '販売条件'],
    [
      'An order that is being cooked can’t be cancelled.',
      '訂單開始烹調後不能取消。',
      '調理開始後のキャンセルはできません。',
    ],
  ),
  agreement(
    403,
    'pay',
    ['Privacy notice', '私隱聲明', 'プライバシーについて'],
    [
      'We use your details for this order only.',
      '您的資料只會用於此訂單。',
      'お客様の情報はこの注文にのみ使用します。',
    ],
    { passive: true },
  ),
  agreement(
    404,
    'pay',
    ['Pickup rules', '自取須知', '受け取りのルール'],
    ['We keep your order for 30 minutes.', '訂單會為您保留 30 分鐘。', 'ご注文は30分間お取り置きします。'],
    { passive: true, activeAccept: true },
  ),
].map((record) => ({ ...record, storeIds: [402] }));

/**
 * These have no storeIds, so registering isn't tied to a store. Both are passive, unlike the
 * checkout's 400, 401 and 402.
 */
const atRegistration = [
  agreement(
    200,
    'register',
    ['Terms of use', '使用條款', '利用規約'],
    [
      'Points and rewards are personal, and have <strong>no cash value</strong>.',
      '積分及獎賞只供本人使用，不可兌換現金。',
      'ポイントと特典はご本人のみ利用でき、換金はできません。',
    ],
    { passive: true },
  ),
  agreement(
    201,
    'register',
    ['Privacy policy', '私隱政策', 'プライバシーポリシー'],
    [
      'We use your details to run your membership, and never sell them.',
      '您的資料只會用於會籍服務，絕不出售。',
      'お客様の情報は会員サービスにのみ使用し、販売することはありません。',
    ],
    { passive: true },
  ),
];

/** Stands beside the box that saves a card with Maya. */
const cardTerms = agreement(
  500,
  'tokenize-card',
  ['Terms for saved cards', '儲存信用卡條款', 'カード保存の規約'],
  [
    'You can delete a saved card at any time.',
    '您可隨時刪除已儲存的信用卡。',
    '保存したカードはいつでも削除できます。',
  ],
  { passive: true, storeIds: [504] },
);

/** In the settings, and beside the profile's switch for news. */
const toRead = [
  agreement(
    6070,
    'app',
    ['Terms of the app', '應用程式條款', 'アプリ利用規約'],
    [
      'The app is for your own orders.',
      '本應用程式只供您個人點餐。',
      '本アプリはご本人の注文にのみご利用いただけます。',
    ],
  ),
  agreement(
    6071,
    'app-privacy',
    ['Privacy statement', '私隱聲明', 'プライバシーに関する声明'],
    [
      'We keep only what your orders need.',
      '我們只保留訂單所需的資料。',
      'ご注文に必要な情報のみ保管します。',
    ],
  ),
  agreement(
    6072,
    'marketing',
    ['About our news', '關於推廣資訊', 'お知らせの配信について'],
    ['We write once a week at most.', '我們每週最多發送一次。', '配信は週に1回までです。'],
  ),
].map((record) => ({ ...record, passive: true }));

/**
 * Two records share 'delete-member' but differ in kind: 6074 is passive and 6075 is not. The flag
 * is set record by record here, whereas the group above gets it from a map, so a record moved
 * between the groups may change its kind.
 */
const ofMembership = [
  agreement(
    6073,
    'referral',
    ['Referral terms', '推薦條款', '紹介プログラム規約'],
    [
      'The treat comes with your friend’s first order.',
      '朋友首次點餐後即可獲得獎賞。',
      '特典はお友だちの初回注文後に届きます。',
    ],
    { passive: true },
  ),
  agreement(
    6074,
    'delete-member',
    ['What we keep', '我們保留的資料', '保管する情報について'],
    [
      'The law has us keep receipts for five years.',
      '根據法例，收據須保留五年。',
      '法令により領収書は5年間保管します。',
    ],
    { passive: true },
  ),
  agreement(
    6075,
    'delete-member',
    ['Before you go', '離開之前', '退会の前に'],
    [
      'Your points, credit and coupons end with your account.',
      '您的積分、餘額及優惠券會隨帳戶一併失效。',
      'ポイント、残高、クーポンは退会と同時に失効します。',
    ],
  ),
];

/** What guests and members are asked to agree to. */
export const agreements: object[] = [...atRegistration, ...atCheckout, cardTerms, ...toRead, ...ofMembership];
