export const place = { country: 'SG', currency: 'SGD', currencySign: '$', timezone: 'GMT+8' };

/** Opens the demo's own map, and nothing else. */
export const MAP_KEY = 'demo-map';
