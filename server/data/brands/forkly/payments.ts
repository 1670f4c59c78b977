/** The ways to pay for food. */
export const payments: object[] = [];

/** The ways to pay for a top-up or a membership. */
export const crmPayments: object[] = [];
