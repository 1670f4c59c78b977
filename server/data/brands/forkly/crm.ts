/** The loyalty programme. */
export const crm = {
  id: 1,
  type: 'kolvex',
  recruitable: true,
  verificationType: 'phone',
  features: ['ecredit', 'registration', 'point', 'news', 'stampcard', 'profile-picture'],
  modes: [] as string[],
  pointToMoneyRatio: 100,
  redeemPointFactor: 10,
};
