import type { ApplepayAnswer } from '../../../device/native/payment-plugins';

/** Gives the plugin's answer the form that Safari's has; nothing when it holds no readable payment data. */
export function parseApplepayResult(answer: ApplepayAnswer | undefined): object | undefined {
  try {
    const bytes = Uint8Array.from(atob(answer!.paymentData!), (letter) => letter.charCodeAt(0));
    const paymentData: unknown = JSON.parse(new TextDecoder().decode(bytes));
    const { paymentMethodDisplayName: displayName, paymentMethodTypeCard: type } = answer!;
    const { paymentMethodNetwork: network, transactionIdentifier } = answer!;
    return { token: { paymentData, paymentMethod: { displayName, type, network }, transactionIdentifier } };
  } catch {
    return undefined;
  }
}
