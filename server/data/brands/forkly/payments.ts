export const card = { id: 'stripe-v2-card', gateway: 'stripeV2', method: 'creditcard', key: 'pk_test_demo' };
export const cash = { id: 'cash', gateway: 'cash', method: 'cash' };
export const payNow = { id: 'paynow', gateway: 'dbsmax', method: 'paynow' };
export const hostedPage = { id: 'c2p-v2', gateway: 'c2pV2', method: 'creditcard' };

/** The ways to pay for food. */
export const payments: object[] = [card, cash, payNow, hostedPage];

/** The ways to pay for a top-up or a membership. */
export const crmPayments: object[] = [card, payNow, hostedPage];
