import type { FieldKey, SessionUpdate } from './payment-session';

/** An input that the gateway replaces by its hosted field. */
export interface CardField {
  key: FieldKey;
  id: string;
  /** Text keys. */
  label: string;
  error?: string;
  title?: string;
  ariaLabel?: string;
  minLength?: number;
  maxLength?: number;
}

export const nameOnCard: CardField = {
  key: 'nameOnCard',
  id: 'cardholder-name',
  label: 'pay.components.mpgs.credit-card-payment.name',
  title: 'cardholder name',
  ariaLabel: 'enter name on card',
};

export const cardNumber: CardField = {
  key: 'number',
  id: 'card-number',
  label: 'pay.components.mpgs.credit-card-payment.credit-card-number',
  error: 'pay.components.mpgs.credit-card-alert.card-number-error',
  maxLength: 16,
};

export const expiryMonth: CardField = {
  key: 'expiryMonth',
  id: 'expiry-month',
  label: 'pay.components.mpgs.credit-card-payment.month',
  error: 'pay.components.mpgs.credit-card-alert.expiry-month-invalid',
  maxLength: 2,
};

export const expiryYear: CardField = {
  key: 'expiryYear',
  id: 'expiry-year',
  label: 'pay.components.mpgs.credit-card-payment.year',
  error: 'pay.components.mpgs.credit-card-alert.expiry-year-invalid',
  maxLength: 2,
};

export const securityCode: CardField = {
  key: 'securityCode',
  id: 'security-code',
  label: 'pay.components.mpgs.credit-card-payment.cvv',
  error: 'pay.components.mpgs.credit-card-alert.security-code-invalid',
};

/** What to tell the guest about an answer that is not "ok"; nothing for one that the gateway does not explain. */
export function describeRefusal(answer: SessionUpdate, text: (key: string) => string): string | undefined {
  const { status, errors = {} } = answer;
  switch (status || undefined) {
    case 'fields_in_error': {
      const inError = { cardNumber, expiryYear, expiryMonth, securityCode };
      const [, first] = Object.entries(inError).find(([name]) => errors[name as keyof typeof inError]) ?? [];
      return first?.error && text(first.error);
    }
    case 'request_timeout':
      return (
        text('pay.components.mpgs.credit-card-alert.session-update-fail-request-timeout') +
        (errors.message ?? '')
      );
    case 'system_error':
      return (
        text('pay.components.mpgs.credit-card-alert.session-update-fail-system-error') +
        (errors.message ?? '')
      );
    case undefined: {
      // The session stands for the card.
      const { session, ...rest } = answer;
      const said = typeof answer === 'string' ? answer : JSON.stringify(rest);
      return text('pay.components.mpgs.credit-card-alert.session-update-fail') + said;
    }
    default:
      return undefined;
  }
}
