/**
 * Describes the traffic between a card form and a gateway script that draws the inputs itself. The
 * page passes selectors and callbacks to configure, follows the fields through onBlur, onChange
 * and validate, and the outcome of updateSessionFromForm arrives in formSessionUpdate.
 */
export type FieldKey = 'nameOnCard' | 'number' | 'expiryMonth' | 'expiryYear' | 'securityCode';

export interface SessionUpdate {
  status?: string;
  session?: { id: string };
  /**
   * The number's error is keyed cardNumber, not number as in FieldKey, so it needs translating
   * before a lookup; nameOnCard has no key.
   */
  errors?: Partial<Record<'cardNumber' | 'expiryYear' | 'expiryMonth' | 'securityCode' | 'message', string>>;
}

export interface SessionOptions {
  session?: string;
  /** Selectors of the inputs that the gateway replaces by its own. */
  fields: { card: Partial<Record<FieldKey, string>> };
  formatCard: boolean;
  frameEmbeddingMitigation: string[];
  interaction: { displayControl: { formatCard: string } };
  callbacks: {
    initialized(answer?: { status?: string }): void;
    formSessionUpdate(answer?: SessionUpdate): void;
  };
}

export interface CardCheck {
  card?: { isValid?: boolean } & Partial<Record<FieldKey, { isValid?: boolean }>>;
}

/** The gateway's Hosted Session, as far as the app uses it. */
export interface PaymentSession {
  configure(options: SessionOptions): void;
  updateSessionFromForm(kind: 'card'): void;
  onChange(fields: string[], callback: () => void): void;
  onBlur(fields: string[], callback: (selector: string, field: FieldKey) => void): void;
  validate(kind: 'card', callback: (result: CardCheck) => void): void;
}
