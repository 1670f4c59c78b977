/** The loyalty programme. */
export const crm = {
  id: 1,
  type: 'standard',
  features: ['ecredit'],
  modes: [] as string[],
  pointToMoneyRatio: 100,
  redeemPointFactor: 10,
};
