import type { ImageMap } from '../data';

/** A design that a store offers for its gift vouchers. */
export interface EgiftCard {
  name?: string;
  images?: ImageMap;
}

export interface EgiftRecipient {
  email?: string | null;
  phone?: string | null;
  countryCode?: string;
}

/** What a guest has written for one ordered item: its message lines, or the details of a gift voucher. */
export interface ItemCustom {
  messageType?: string;
  fromName?: string;
  isEgiftFlow?: boolean;
  message?: string[];
  selectedEgiftCard?: EgiftCard;
  giftCardDesignUrl?: string;
  recipient?: EgiftRecipient;
  [field: string]: unknown;
}

export function egiftRecord(
  fromName: string,
  recipient: EgiftRecipient,
  message?: string | null,
  card?: EgiftCard | null,
): ItemCustom {
  return {
    messageType: 'email,sms',
    fromName,
    isEgiftFlow: true,
    ...(message && { message: [message] }),
    ...(card && { selectedEgiftCard: card, giftCardDesignUrl: card.images?.['giftCardDesign']?.url }),
    recipient,
  };
}
