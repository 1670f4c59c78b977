export interface OmiseCard {
  number?: string;
  security_code?: string;
  expiration_month?: string;
  expiration_year?: string;
  name?: string;
}

export type OmiseSource = OmiseCard | { method: 'googlepay'; data: string };

export interface OmiseToken {
  /** "error" when the card is refused. */
  object?: string;
  id?: string;
  card?: { security_code_check?: boolean };
  message?: string;
}

/** What the app uses of the global `Omise`. */
export interface OmiseScript {
  setPublicKey(key: string): void;
  createToken(
    kind: 'card' | 'tokenization',
    source: OmiseSource,
    answer: (status: number, token: OmiseToken) => void,
  ): void;
}
