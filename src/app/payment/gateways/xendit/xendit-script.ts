export interface TokenRequest {
  amount: number;
  card_number?: string;
  card_exp_month?: string;
  card_exp_year?: string;
  card_cvn?: string;
  is_multiple_use: boolean;
  currency: string;
  on_behalf_of?: string;
}

/** A token or an authentication. */
export interface XenditAnswer {
  id?: string;
  status?: string;
  payer_authentication_url?: string;
}

/** Called again when the status changes after the bank's page. */
export type XenditCallback = (error: { message?: string } | null, answer?: XenditAnswer) => void;

/** What the app uses of the global `Xendit`. */
export interface XenditScript {
  setPublishableKey(key: string): void;
  card: {
    createToken(request: TokenRequest, answer: XenditCallback): void;
    createAuthentication(request: { amount: number; token_id: string }, answer: XenditCallback): void;
  };
}
