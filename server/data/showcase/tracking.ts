/*
 * Plans the stores for what follows an order: pickup, order pages with layouts of their own,
 * paying later, payment codes and queues. Store 600 offers four pickup methods but limits cash to
 * 'instore'; it finds cash by comparing objects, so the brand's list must hold the very object
 * imported here, not a copy. Store 603 gets its payment methods through paying, which sets them on
 * the brand, while the others go through studio.
 */
import { logo } from '../../pictures';
import { cash, payNow, payments } from '../brands/forkly/payments';
import type { StorePlan } from '../store-plan';
import { paying } from './payment';
import { studio } from './studio';

/**
 * Turns names into the records a layout is made of: rows('store', 'total') gives a list of two
 * objects, with the titles 'store' and 'total'. Their order is kept.
 */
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
    modes: ['takeaway', 'dinein', 'byod', 'delivery', 'preorder'],
    config: {
      customLayout: {
        order_card: { takeaway: shortCard },
        order_details_page: { takeaway: rows('lastUpdate', 'orderCard') },
        order_save_page: { preorder: rows('store-logo', 'title', 'input-table-code') },
      },
    },
    settings: { hideOrderHistPrice: true },
  }),
  studio(602, 'pay later', { features: ['checkout'] }),
  paying(
    603,
    'codes and 3-D Secure',
    [
      { id: 'mpgs-creditcard', gateway: 'mpgs', method: 'creditcard', merchantId: 'DEMO1' },
      { ...payNow, qrlogo: logo.url },
      ...['qrcode', 'virtualaccount'].map((sub) => ({
        id: `xendit-${sub}`,
        gateway: 'xendit',
        method: 'xendit',
        sub,
      })),
      { id: 'payme', gateway: 'payme', method: 'payme' },
    ],
    { config: { paymeQrcodeDurationTime: 1, repayFeature: true } },
  ),
  studio(604, 'queue and kiosk', {
    modes: ['takeaway', 'dinein', 'byod', 'preorder', 'prekiosk'],
    features: ['queuing'],
    config: { preOrderSameAsPrekiosk: true, qrcodeScan: true },
    changes: { queues: [{ id: 1, active: 1 }] },
  }),
];
