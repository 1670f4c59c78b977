/*
 * Plans one store for each family of payment methods, so that a checkout can be tried with just
 * those. The methods come from the brand's own list and from two files beside this one, and paying
 * lays them over the brand in the store's record. Store 512 is about the contact form, so it goes
 * straight to studio and keeps the methods of its brand. The tracking stores use paying as well.
 */
import { card, cash, hostedPage, payNow } from '../brands/forkly/payments';
import { cardDiscount } from '../card-discount';
import type { StorePlan } from '../store-plan';
import { adyenPayment, mastercardPayments, stripePayments, tokenPayments } from './card-payments';
import { containerPayments, hostedPagePayments, walletAppPayments } from './redirect-payments';
import { studio } from './studio';

/** A store with its own ways to pay. */
export function paying(
  id: number,
  name: string,
  payments: object[],
  plan: Partial<StorePlan> = {},
): StorePlan {
  // Keeps the other changes of a plan, such as the discounts of 502, but writes brand last: a plan
  // that has changes for the brand would lose them here. Payments therefore belong in the third
  // argument.
  return studio(id, name, { ...plan, changes: { ...plan.changes, brand: { payments } } });
}

/**
 * Rates are fractions, so 0.09 means 9 percent, unlike serviceCharge in a plan, which is 10 for 10
 * percent. A second rate is added by spreading, as the city tax of store 510 does with 0.005, half
 * a percent.
 */
const tax = (name: string, rate1: number, inclusive: boolean) => ({
  name,
  alias1: name,
  rate1,
  inclusive,
  priority: 1,
  itemType: 'all',
});

/** Stores 500 to 512: the ways to pay. */
export const paymentStores: StorePlan[] = [
  // Without a gateway, and tips
  paying(500, 'without a gateway', [
    cash,
    { id: 'pos-cash', gateway: 'pos', method: 'cash' },
    payNow,
    { id: 'cod', gateway: 'cash', method: 'cod', showCodIntendedPayAmount: true },
    { id: 'room', gateway: 'pms', method: 'charge-to-room' },
  ]),
  paying(510, 'tips', [hostedPage, card, cash, payNow], {
    config: { mobileShowOrderPriceDetails: true },
    settings: { discountInput: true },
    serviceCharge: 10,
    changes: {
      menu: {
        tippingPolicy: {
          precision: 2,
          allowCustomTips: true,
          fixedAmounts: [2],
          percentages: [5, 10],
          defaultTipsSelection: '10%',
        },
        taxRules: [
          tax('GST', 0.09, true),
          { ...tax('City tax', 0.01, false), alias2: 'Tourism levy', rate2: 0.005 },
        ],
      },
    },
  }),

  // Stripe and Mastercard
  paying(501, 'Stripe', stripePayments),
  paying(502, 'Mastercard', mastercardPayments, { changes: { menu: { discounts: [cardDiscount] } } }),

  // Adyen, Omise, Maya, Xendit and Global Blue
  paying(503, 'Adyen', [adyenPayment]),
  paying(504, 'more cards', tokenPayments),

  // Hosted pages and wallets
  paying(505, 'hosted pages', hostedPagePayments),
  paying(506, 'wallets', [...walletAppPayments, ...containerPayments]),

  // Choosing a method, and the contact form
  paying(511, 'big icons', [card, { ...cash, label: 'At the counter, At the table' }, payNow, hostedPage], {
    config: { openNewPaymentUi: true, disabledefaultpayment: true },
  }),
  studio(512, 'quick registration', {
    config: {
      openQuickRegFeature: true,
      checkoutConfirmEmail: true,
      showAdvanceCountryCodeSelection: true,
      orderingCountryCodeDisplayFlag: true,
    },
  }),
];
