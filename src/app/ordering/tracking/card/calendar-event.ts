import { escapeHtml } from '../../../model/escape-html';
import type { PlacedBrand, PlacedOrder } from '../../../model/order/placed-order';
import { MINUTE } from '../../../model/time-texts';

export interface CalendarEvent {
  /** The same for one order, so that a calendar replaces its event and no other. */
  uid: string;
  title: string;
  start: number;
  end: number;
  details: string;
  location: string;
}

export interface EventSetting {
  /** "google" takes markup; all others get a calendar file. */
  kind: string;
  brand?: PlacedBrand;
  lang: string;
  /** The page that shows the order. */
  link: string;
  text(key: string): string;
}

const LENGTH = 15 * MINUTE;

function appointmentOf({ pickup, pickupStore, schedule, address, store }: PlacedOrder) {
  if (pickup && pickupStore) {
    const { full, phone } = pickupStore.location ?? {};
    return { way: 'byod.components.order-card.pickup-type', start: pickup, full, phone };
  }
  if (schedule && address) {
    const phone = store?.location?.phone;
    return { way: 'byod.components.order-card.delivery-type', start: schedule, full: address.full, phone };
  }
  return undefined;
}

/** The pickup or delivery of an order; nothing for an order that has no such time and place. */
export function calendarEvent(
  order: PlacedOrder,
  { kind, brand, lang, link, text }: EventSetting,
): CalendarEvent | undefined {
  const appointment = appointmentOf(order);
  if (!appointment) return undefined;
  const { way, start, full = '', phone } = appointment;
  const brandName = (lang === 'zh' && brand?.name_zh) || brand?.name || order.brand?.name;
  const isMarkup = kind === 'google';
  const written = isMarkup ? escapeHtml : String;
  const lines = [
    `${text('byod.components.order-card.store-adress')}: ${written(full)}`,
    `${text('byod.components.order-card.store-phone')}: ${written(phone ?? '')}`,
    `${text('byod.components.order-card.link-for-order-detail')}: ${isMarkup ? `<a href="${written(link)}">${written(link)}</a>` : link}`,
  ];
  const words = [
    brandName,
    text(`byod.modes.${order.type}`),
    text(way),
    order.orderNo && `#${order.orderNo}`,
  ];
  return {
    uid: `order-${order.id}`,
    title: words.filter(Boolean).join(' '),
    start,
    end: start + LENGTH,
    details: lines.join(isMarkup ? ' <br> ' : '\\n'),
    location: full,
  };
}
