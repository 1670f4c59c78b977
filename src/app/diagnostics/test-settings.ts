/** The records and hosts that the test pages use. As in `edition`, an empty host is the app's own origin. */
export const testSettings = {
  storeId: 101,
  brandId: 10,
  groupId: 1,
  courtId: 50,
  settingsStoreId: 102,
  order2StoreId: 304,
  cnStoreId: 101,
  giftStoreId: 4001,
  assistStoreId: 101,
  appBrandId: 40,
  hotelGroupId: 1,
  /** The only brands that the add-to-home-screen page loads. */
  pwaBrandIds: [40, 47],
  table: { spot: 'A1', key: 'test' },
  orderId: 6001,
  /** Of the test store. The plain dish has no choices; it stands in the group and the category. */
  menu: {
    plainId: 1010019,
    groupId: 1010014,
    categoryId: 1010023,
    searchId: 1010021,
    saladId: 1010073,
    comboId: 1010062,
  },
  discountCode: 'WELCOME10',
  offerId: 6020,
  sessionId: 'demo',
  hosts: {
    scan: '',
    backendTest: '',
    authentication: '',
    authenticationTest: '',
    authenticationSecond: '',
    deployments: ['', ''],
  },
  dashboards: ['/api/demo/dashboards/orders', '/api/demo/dashboards/members'],
  picture: '/pictures/fde3cf/wide/1f35b+1f357+1f35a.svg',
  proxiedPicture: '/pictures/d9efd0/square/1f354.svg',
  shortLink: 'https://go.forkly.example/menu',
  bridgeScript: '/api/demo/pay/device.js',
  templateIds: ['demo-received', 'demo-accepted', 'demo-ready', 'demo-completed'],
  search: {
    name: 'Demo Search',
    server: '/api/demo/search',
    key: '0123456789abcdef'.repeat(4),
  },
};

export const orderLink = `/order/store/${testSettings.storeId}/mode/takeaway`;

export const originOf = (host: string): string => host || location.origin;

export const nameOf = (host: string): string => new URL(originOf(host)).host;

/** What a store's printed code holds. */
export function scanAddress(storeId: number): string {
  const code = btoa(`store=${storeId}&mode=takeaway&page=byod`);
  return `${originOf(testSettings.hosts.scan)}/scan?code=${encodeURIComponent(code)}`;
}
