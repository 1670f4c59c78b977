/*
 * Loads Omise's script and asks it for tokens, for typed cards and Google Pay alike, turning the
 * script's callback into a promise.
 */
import { gateways } from '../../../core/config/gateways';
import type { PaymentConfig } from '../../../model/order/payment';
import { loadOutsideGlobal } from '../../framework/base/outside-script';
import type { OmiseScript, OmiseSource, OmiseToken } from './omise-script';

export const NO_SCRIPT = 'Omise js loaded failed';
export const INVALID_CARD = 'pay.components.omise.omise-credit-card-payment.invalid-credit-card';

export const loadOmise = () => loadOutsideGlobal<OmiseScript>(gateways.scripts.omise, 'Omise');

/** Omise's answer for a card or a wallet's token; null when its script does not load. */
export async function askOmise({ key = '' }: PaymentConfig, source: OmiseSource): Promise<OmiseToken | null> {
  const omise = await loadOmise().catch(() => null);
  if (!omise) return null;
  // Set on each call, because the script is one shared global and may still hold another
  // configuration's key.
  omise.setPublicKey(key);
  // A missing token becomes an empty object, which leaves null to mean that the script did not
  // load.
  return new Promise((resolve) =>
    omise.createToken('method' in source ? 'tokenization' : 'card', source, (_, token) =>
      resolve(token ?? {}),
    ),
  );
}
