import { Data } from '../data';

/** What guests fill in is the setting `form.addressFields`; what tells two places apart is `PLACE` in `saved-addresses.ts`. */
export class Address extends Data {
  class = 'Address';
  declare id?: number;
  /** The member who has saved it; a guest's has none. The backend doesn't hear of it. */
  declare ownerId?: string;
  declare name?: string;
  declare address?: string;
  declare street?: string;
  declare line?: string;
  declare floor?: string;
  declare unit?: string;
  declare city?: string;
  declare postal?: string;
  /** For the rider. */
  declare note?: string;
  /** The whole address in one line, as guests read it. Answer with it in any case. */
  declare full?: string;
  declare latitude?: number;
  declare longitude?: number;
  declare phone?: string;
}

/** Terms that a member agrees to. */
export class Agreement extends Data {
  class = 'Agreement';
  declare id: number | string;
  /** Without `true` it never shows. */
  declare enabled?: boolean;
  /** Where guests meet it: `register`, `summary` (before the checkout), `pay`, `tokenize-card`, `delete-member` …. */
  declare trigger?: string[];
  declare channels?: string[];
  /** Only in these modes. */
  declare modes?: string[];
  /** Only at these stores. */
  declare storeIds?: (number | string)[];
  /** A link beside the button. Otherwise a page that guests have to accept. */
  passive = false;
  /** With `passive`: guests have to tick it. */
  declare activeAccept?: boolean;
  declare frequency?: string;
  /** `text/plain` or `text/html` of the `body`, or `application/pdf` of a file at `url`. */
  declare mime?: string;
  declare url?: string;
  declare title?: string;
  declare body?: string;
}

/** A payment card kept for later; its class tells it from a card that was just entered. */
export class SavedCard extends Data {
  declare id: string | number;
  declare gateway?: string;
  /** "M" for Mastercard, "V" for Visa. */
  declare brand?: string;
  declare last4?: string;
  declare expireMonth?: string | number;
  declare expireYear?: string | number;
  /** The gateway's own token. */
  declare value?: string;
  isSelected = false;
}

/** How the guest wants the electronic receipt. */
export class ReceiptOption extends Data {
  class = 'ReceiptOption';
  declare type?: string;
  declare subType?: string | null;
  declare value?: string | null;
}
