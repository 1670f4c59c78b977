/*
 * Makes the order history of the demo member from short plans. Each plan's wishes are looked up on
 * a store's menu and priced as lines, the lines are summed to a bill, and the bill becomes an
 * order whose age follows from its id. Defaults describe a paid, completed card order, and the
 * fields of a plan are laid over them last. The food court's order is put together separately,
 * since its figures are sums over stall orders that must exist first.
 */
import { randomUUID } from 'node:crypto';
import { driverOf } from '../api/order-progress';
import { newOrder, storeRecord, timesOf, type Order } from '../api/order-record';
import { billOf, courtBillOf, lineOf, type Wish } from './past-order-lines';
import { findStore } from './stores';
import { texts } from './texts';

type Json = Record<string, unknown>;

/**
 * Wishes name dishes as the store's menu does; a name that is not on it makes `lineOf` throw, and
 * then the whole history fails.
 */
interface Plan {
  /**
   * Also decides how long ago the order was placed, so a new id has to fit the calculation in
   * `made`.
   */
  id: number;
  type: string;
  /**
   * Store 101 when left out.
   */
  storeId?: number;
  wishes: Wish[];
  /** Figures beside the lines, and the other fields of the order. */
  bill?: Json;
  /**
   * Spread last in `made`, so these win over the defaults there; an explicit `undefined` blanks a
   * default such as `payment`.
   */
  fields?: Json;
}

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

/**
 * Laid over every order made here, whatever `newOrder` filled in under the same names.
 */
const guest = {
  owner: { id: '7001', guest: false },
  member: { name: 'Mei Lin Tan' },
  username: 'Mei Lin Tan',
  countryCode: '+65',
  phone: '81234567',
  email: 'meilin@forkly.example',
};
const card = { payment: 'creditcard', gateway: 'stripeV2', cardBrand: 'visa' };
/**
 * Undoes the `paid: true` and `ended: true` that `made` sets by default.
 */
const unpaid = { paid: false, ended: false };
const home = { name: 'Home', full: '8 Tiong Bahru Road, #05-12, Singapore 168733' };

const toast: Wish = { dish: 'Kaya Toast', quantity: 2 };
const nasi: Wish = { dish: 'Nasi Lemak' };
const gyoza: Wish = { dish: 'Pan-fried Gyoza' };
const party: Wish[] = [
  { dish: 'Margherita to Share', quantity: 4 },
  { ...gyoza, quantity: 6 },
];

/** The demo member has them, and so has every copy of her that a test makes. */
export function hasPastOrders(member: Json): boolean {
  // Accepts "meilin@" and "meilin+test@" but not "meiling@", and is case-sensitive. A missing
  // email turns into the text "undefined", which does not match.
  return /^meilin[+@]/.test(String(member['email']));
}

function plans(now: number): Plan[] {
  // The same time tomorrow, rounded up to a half hour: 10:10 gives 10:30, while 10:30 sharp stays
  // as it is.
  const tomorrow = Math.ceil((now + DAY) / (30 * MINUTE)) * 30 * MINUTE;
  // Leaves `paid` alone, so scheduled orders still count as paid.
  const later = { status: 'scheduled', ended: false };
  const ready = { status: 'ready', ended: false };
  const fee = { shipping: 4 };
  // Values in `bill` both enter the sums of `billOf` and replace its results. Order 6002 thus
  // shows its own two taxes in place of the computed GST, 6017 has no lines and must state its
  // total of 28 itself, and 6019 is charged 10.5 whatever its lines add up to. The voided gyoza of
  // 6009 stays listed but adds nothing. In 6002 the second line is priced as a Garden Salad,
  // though its item carries the id 1 and the soup's name.
  return [
    {
      id: 6001,
      type: 'takeaway',
      wishes: [
        { dish: 'Forkly Bento', with: ['Miso salmon', 'Edamame', 'Rolled omelette', 'Green tea'] },
        { dish: 'Chicken Katsu Curry', with: ['Medium', 'Onsen egg'], line: { note: 'Sauce on the side' } },
      ],
      bill: { discount: 3.78, promoCode: 'WELCOME10' },
      fields: { note: 'No cutlery, please', pickupMethod: 'instore' },
    },
    {
      id: 6002,
      type: 'dinein',
      wishes: [
        { dish: 'Paella for One', quantity: 2 },
        {
          dish: 'Garden Salad',
          item: { id: 1, ...texts('name', ['Pumpkin Soup', '南瓜湯', 'かぼちゃスープ']) },
        },
      ],
      bill: {
        service: 4.22,
        tax: 4.64,
        tips: 3,
        rounding: 0.04,
        taxes: [
          { name: 'GST', amount: 4.18, inclusive: false },
          { name: 'Tourism levy', amount: 0.46, inclusive: false },
        ],
      },
      fields: { spot: 'A5', deliveryStatus: 'delivered' },
    },
    {
      id: 6003,
      type: 'delivery',
      wishes: [{ ...nasi, quantity: 2 }, gyoza],
      bill: fee,
      fields: {
        ...unpaid,
        status: 'received',
        deliveryStatus: 'picked',
        address: home,
        ...driverOf(6003),
        payment: 'cod',
        gateway: 'cod',
        cardBrand: undefined,
        codIntendedPayAmount: 50,
      },
    },
    {
      id: 6004,
      type: 'delivery',
      wishes: [{ dish: 'Paella for One' }],
      bill: fee,
      fields: { ...later, address: home, ...timesOf(tomorrow), deliveryStatus: 'pending' },
    },
    {
      id: 6005,
      type: 'takeaway',
      storeId: 600,
      wishes: [nasi, toast],
      fields: {
        ...ready,
        pickupMethod: 'curbside',
        pickupStatus: 'pending',
        pickupInfo: { vehicle: 'Hatchback', plate: 'SKL 4821 A', vehicleColor: 'Blue' },
      },
    },
    {
      id: 6006,
      type: 'takeaway',
      storeId: 600,
      wishes: [nasi],
      fields: {
        ...ready,
        pickupMethod: 'locker',
        locker: 12,
        pickupInfo: { qrcode: 'L-4821' },
        displayQr: true,
      },
    },
    {
      id: 6007,
      type: 'catering',
      wishes: party,
      fields: { ...later, pickup: tomorrow + DAY, pickupId: 101, pickupStore: storeRecord(findStore(101)) },
    },
    {
      id: 6008,
      type: 'catering',
      wishes: party,
      bill: { shipping: 12 },
      fields: { ...later, address: home, schedule: tomorrow + 2 * DAY },
    },
    {
      id: 6009,
      type: 'byod',
      wishes: [{ dish: 'Paella for One' }, { ...gyoza, line: { voided: true } }],
      fields: { spot: 'A3' },
    },
    {
      id: 6011,
      type: 'prekiosk',
      wishes: [toast],
      fields: { ...unpaid, status: 'pending', takeout: true, payment: undefined },
    },
    {
      id: 6012,
      type: 'takeaway',
      storeId: 600,
      wishes: [nasi],
      fields: { ...unpaid, status: 'failed', canCheckFail: true },
    },
    {
      id: 6013,
      type: 'takeaway',
      storeId: 600,
      wishes: [toast],
      fields: { ...unpaid, status: 'pending', canCheckFail: true },
    },
    { id: 6014, type: 'takeaway', wishes: [gyoza], fields: { status: 'cancelled' } },
    { id: 6015, type: 'takeaway', wishes: [nasi], fields: { status: 'refunded' } },
    { id: 6016, type: 'takeaway', wishes: [toast], fields: { ...unpaid, status: 'paying' } },
    { id: 6017, type: 'membership', wishes: [], bill: { total: 28, grandTotal: 28, chargeAmount: 28 } },
    {
      id: 6018,
      type: 'pos',
      wishes: [toast],
      fields: {
        status: undefined,
        posReceipt:
          '<b>FORKLY KITCHEN MARINA</b>\n\n2 x Kaya Toast      8.40\n------------------------\nTOTAL               8.40\nCASH               10.00\nCHANGE              1.60',
      },
    },
    {
      id: 6019,
      type: 'web',
      wishes: [
        { dish: 'Paella for One', item: { custom: { message: ['Happy birthday, Jo!'] } } },
        { dish: 'Caramel Pudding', line: { total: 0, usedPoints: 120 } },
        { dish: 'Butter Croissant', line: { total: 0, redeem: true } },
      ],
      bill: {
        usedPointsForItem: 120,
        chargeAmount: 10.5,
        gifts: [
          {
            quantity: 1,
            total: 0,
            items: [{ ...texts('name', ['Green tea', '綠茶', '緑茶']), quantity: 1 }],
          },
        ],
        payments: [
          { type: 'points', waivePayment: true, detail: { usedPoints: 200, total: 2, amount: 2 } },
          { type: 'cashcoupon', waivePayment: true, detail: { amount: 5 } },
        ],
      },
      fields: {
        brand: {
          id: 10,
          name: 'Forkly Kitchen',
          extra: { surveyUrl: 'https://www.forkly.example/survey', surveyExtBrowser: true },
        },
      },
    },
  ];
}

/** The orders that the demo member has placed before: the first two today, the others on the days before. */
export function pastOrders(now: number): Order[] {
  const made = (id: number, body: Json, priced: Json, fields: Json = {}): Order => {
    // Orders 6001 and 6002 are one and two minutes old. After that each step of the last two
    // digits adds 24 hours and 47 minutes, so 6003 is one such step old and 6010 eight, which is 8
    // days, 6 hours and 16 minutes. The stall orders 6110 and 6210 end in 10 as well and so get
    // the same age as their court order. Last digits below 02 would put an order in the future.
    const age = id <= 6002 ? (id - 6000) * MINUTE : ((id % 100) - 2) * (DAY + 47 * MINUTE);
    // Fresh UUIDs on each call, so two histories share order ids but not these values.
    const order = newOrder(id, randomUUID(), { ...body, session: randomUUID() }, priced, now - age);
    // The order of the spreads matters: the guest and card replace what `newOrder` returned, and
    // `fields` can override all of it.
    return { ...order, ...guest, ...card, paid: true, status: 'completed', ended: true, ...fields };
  };
  const order = ({ id, type, storeId = 101, wishes, bill, fields }: Plan) => {
    const lines = wishes.map((wish) => lineOf(findStore(storeId), wish));
    return made(id, { storeId, type }, billOf(lines, bill), fields);
  };

  const coupons = [{ shareLink: 'https://www.forkly.example/gift/SATAY-6010' }];
  // Built before the court order, which needs their figures and ids. Their `masterId` has to equal
  // the id given to `made` below, as `subIds` is the same link in the other direction.
  const stalls = [
    order({
      id: 6110,
      type: 'takeaway',
      storeId: 201,
      fields: { masterId: 6010 },
      wishes: [{ dish: 'Chicken Satay', quantity: 2, item: { coupons } }, { dish: 'Ketupat' }],
    }),
    order({
      id: 6210,
      type: 'takeaway',
      storeId: 202,
      fields: { masterId: 6010 },
      wishes: [{ dish: 'Soup Dumplings' }],
      bill: { tax: 0.79, taxes: [{ name: 'GST', amount: 0.79, inclusive: false }] },
    }),
  ];
  // Skips `order` because it has no lines of its own: `courtBillOf` adds up the stalls and takes
  // `storeId` and `type` from the first, here 201 and takeaway.
  const court = made(6010, { courtId: 50 }, courtBillOf(stalls), { subIds: stalls.map(({ id }) => id) });
  // Not sorted by age: the court order 6010 comes after 6019, and the stall orders stand in the
  // list beside it.
  return [...plans(now).map(order), court, ...stalls];
}
