import { cash, payments } from '../brands/forkly/payments';
import type { StorePlan } from '../stores';
import { studio } from './studio';

const rows = (...titles: string[]) => titles.map((title) => ({ title }));

/** The number first, then the progress; of the figures only the total. */
const shortCard = [
  { title: 'details', data: rows('callNo', 'orderType', 'status', 'pickupStatus', 'storeName', 'contactUs') },
  { title: 'divider' },
  { title: 'total', data: rows('total', 'paymentMethod', 'createdAt') },
];

/** Stores 600 to 604: placed orders. */
export const trackingStores: StorePlan[] = [
  studio(600, 'pickup', {
    config: {
      repayFeature: true,
      showReloadPageOrderDetail: true,
      showReloadPageOrderHistory: true,
      displayOrderNumberOrderDetail: true,
      displayPosReceipt: true,
      showCopyLocationHrefBtn: true,
      showDownloadQrcodeBtn: true,
    },
    changes: {
      location: { pickupMethod: ['instore', 'curbside', 'drivethrough', 'locker'] },
      brand: {
        payments: payments.map((way) => (way === cash ? { ...cash, pickupMethod: ['instore'] } : way)),
      },
    },
  }),
  studio(601, 'own layouts', {
    config: {
      customLayout: {
        order_card: { takeaway: shortCard },
        order_details_page: { takeaway: rows('lastUpdate', 'orderCard') },
      },
    },
    settings: { hideOrderHistPrice: true },
  }),
  studio(602, 'pay later', { features: ['checkout'] }),
];
