export const place = { country: 'SG', currency: 'SGD', currencySign: '$', timezone: 'GMT+8' };
