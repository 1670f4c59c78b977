import { gateways } from '../../../core/config/gateways';
import type { PaymentConfig, PostedCharge } from '../../../model/order/payment';
import { reloadOutsideScript, removeOutsideScript } from '../../framework/base/outside-script';
import type { CardField } from './card-fields';
import type { PaymentSession, SessionUpdate } from './payment-session';

export interface MpgsConfig extends PaymentConfig {
  merchantId?: string;
  /** Takes the amounts above `3DSTrigger`. */
  merchantId2?: string;
  '3DSTrigger'?: number | string | null;
  APIHost?: string;
  version?: string | number;
  appleMerchantId?: string;
}

const page = window as unknown as { PaymentSession?: PaymentSession };

function scriptOf({ APIHost, version }: MpgsConfig, merchant = ''): string {
  return `${APIHost || gateways.hosts.mastercard}/form/version/${version || 48}/merchant/${merchant}/session.js`;
}

/** Each call runs the script anew: its object belongs to one merchant and one set of fields. */
export async function loadPaymentSession(config: MpgsConfig, amount: number): Promise<PaymentSession> {
  const { merchantId, merchantId2, gateway, method } = config;
  const isAbove = amount > parseFloat(String(config['3DSTrigger']));
  const [merchant, other] = isAbove ? [merchantId2, merchantId] : [merchantId, merchantId2];
  page.PaymentSession = undefined;
  removeOutsideScript(scriptOf(config, other));
  await reloadOutsideScript(scriptOf(config, merchant), { id: `${gateway}${method}` });
  if (!page.PaymentSession) throw new Error('The payment service has not started');
  return page.PaymentSession;
}

interface FieldEvents {
  /** With what went wrong, if anything did. */
  initialized(failure?: string): void;
  updated(answer: SessionUpdate): void;
}

/** Has the gateway put its own fields in the place of these inputs. A top-up may stand over a checkout that has the same. */
export function hostFields(
  session: PaymentSession,
  place: HTMLElement,
  fields: readonly CardField[],
  { initialized, updated }: FieldEvents,
  id?: string,
): void {
  const selectorOf = ({ id }: CardField) => {
    const isAlone = document.querySelectorAll(`#${id}`).length < 2;
    return isAlone || !place.closest('.aux-container') ? `#${id}` : `.aux-container #${id}`;
  };
  session.configure({
    ...(id && { session: id }),
    fields: { card: Object.fromEntries(fields.map((field) => [field.key, selectorOf(field)])) },
    formatCard: true,
    frameEmbeddingMitigation: ['javascript'],
    interaction: { displayControl: { formatCard: 'EMBOSSED' } },
    callbacks: {
      initialized: ({ status = 'ok' } = {}) => initialized(status === 'ok' ? undefined : status),
      formSessionUpdate: (answer = {}) => updated(answer),
    },
  });
}

interface SecureInfo {
  secure?: { '3DSecure'?: { authenticationRedirect?: { simple?: { htmlBodyContent?: unknown } } } };
}

/** The HTML of the bank's 3-D Secure page. */
export function challengeOf(charge: PostedCharge | null | undefined): unknown {
  const { secure } = (charge?.paymentInfo ?? {}) as SecureInfo;
  return secure?.['3DSecure']?.authenticationRedirect?.simple?.htmlBodyContent;
}
