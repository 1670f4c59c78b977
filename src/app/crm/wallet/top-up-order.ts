import { dialledPhone } from '../../model/forms/phone';
import { RoundingHelper } from '../../model/rounding-helper';
import type { GuestContact } from '../../payment/framework/guest/guest-form';

export interface TopUpItem {
  id: number | string;
  /** The money that goes into the wallet. */
  price: number;
}

/** What is bought: `points` of credit, each worth `ratio` in money. */
export function createTopUpBody(points: number, ratio: number, brandId: number | undefined) {
  // 1140 * 0.01 is 11.4 only after rounding.
  const ecreditPurchaseCost = RoundingHelper.round(points * ratio, 6);
  return { type: 'ecredit', ecreditPurchaseCost, ecreditPurchaseAmt: points, brandId };
}

export function insertAdditionalDetails(order: object, contact: GuestContact): object {
  const { phone, countryCode, phoneNotify, email, receipt, name, roomNo } = contact;
  return {
    ...order,
    ...(phone && { ...dialledPhone(phone, countryCode), phoneNotify: !!phoneNotify }),
    ...(email && { email, emailReceipt: !!receipt }),
    ...(name && { username: name.trim() }),
    ...(roomNo && { roomNo }),
  };
}
