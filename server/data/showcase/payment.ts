import { card, cash, hostedPage, payNow } from '../brands/forkly/payments';
import type { StorePlan } from '../stores';
import { studio } from './studio';

/** A store with its own ways to pay. */
export function paying(
  id: number,
  name: string,
  payments: object[],
  plan: Partial<StorePlan> = {},
): StorePlan {
  return studio(id, name, { ...plan, changes: { ...plan.changes, brand: { payments } } });
}

/** Stores 500 to 512: the ways to pay. */
export const paymentStores: StorePlan[] = [
  // Without a gateway, and tips

  // Stripe and Mastercard

  // Adyen, Omise, Maya, Xendit and Global Blue

  // Hosted pages and wallets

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
