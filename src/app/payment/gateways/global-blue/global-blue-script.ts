/**
 * Describes the holder's data and the script object behind the card form: `init` hands over the
 * ready fields, and `tokenize` later answers through one of its two callbacks.
 */
export interface CardHolder {
  first_name: string;
  last_name: string;
  month: string;
  year: string;
}

/** What the app uses of an object of the global `PaymentJs`. */
export interface HostedFields {
  init(key: string, numberId: string, cvvId: string, ready: (fields: HostedFields) => void): void;
  setNumberStyle(style: object): void;
  setCvvStyle(style: object): void;
  setNumberPlaceholder(text: string): void;
  setCvvPlaceholder(text: string): void;
  tokenize(
    holder: CardHolder,
    done: (token: string, cardData: object) => void,
    refuse: (errors: { message?: string }[]) => void,
  ): void;
}
