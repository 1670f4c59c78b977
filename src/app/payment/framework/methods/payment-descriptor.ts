import type { PaymentConfig } from '../../../model/order/payment';
import type { PaymentComponentClass } from '../base/payment-component-class';

/** A payment method that can be used here. Those of `getSupportedPayments` also carry the fields of their configuration. */
export interface PaymentDescriptor extends PaymentConfig {
  component: PaymentComponentClass;
  /** Tells the methods apart that share a component: "app-cash-payment", "app-ewallet" and so on. */
  selector: string;
  /** Shown as the text `payments.<name>`. */
  name: string;
  iconName: string[];
  /** The e-wallet has none. */
  config?: PaymentConfig;
  // Only the e-wallet has these; the texts stand under `pay.components`.
  paymentDesc1?: string;
  paymentDesc2?: string;
  button?: boolean;
  btnName?: string;
  btnCallback?: () => void;
}

/** A choice that was made in a dialog, on its way to the checkout. */
export interface PreSelectedPayment {
  config: PaymentDescriptor;
  subPayment?: string | null;
}

export function getSubPaymentLabel(entry: Pick<PaymentConfig, 'label'> | null | undefined): string[] {
  return entry?.label ? entry.label.split(',').map((name) => name.trim()) : [];
}

/** Whether choosing `a` leaves the component of `b` in place. */
export function isSamePayment(
  a: PaymentConfig | null | undefined,
  b: PaymentConfig | null | undefined,
): boolean {
  return !!a && !!b && a.id === b.id && a.method === b.method && a.sub === b.sub;
}

/** `isSamePayment`, where the e-wallet and a free order's own method may be among them: those have no configuration. */
export function isSameMethod(
  a: PaymentDescriptor | null | undefined,
  b: PaymentDescriptor | null | undefined,
): boolean {
  return isSamePayment(a, b) && a?.name === b?.name;
}
