import type { CoreOptions } from '@adyen/adyen-web/dist/src/core/types';
import type { PaymentAction } from '@adyen/adyen-web/dist/src/types';
import type Element from '@adyen/adyen-web/dist/src/components/Dropin';

export type AdyenAction = PaymentAction;

/** What the app uses of the SDK's drop-in. */
export interface DropIn {
  mount(place: Parameters<Element['mount']>[0] & string): DropIn;
  setStatus(status: 'loading' | 'ready'): unknown;
  handleAction(...action: Parameters<Element['handleAction']>): unknown;
}

export type DropInCallback = (state: { data?: object } | undefined, dropin: DropIn) => void;

/** The published types leave the callbacks open. */
export interface DropInOptions extends CoreOptions {
  onSubmit: DropInCallback;
  onAdditionalDetails: DropInCallback;
  onCancel: DropInCallback;
  onError(error: unknown): void;
}

/** The SDK's global `AdyenCheckout`. */
export type AdyenCheckout = new (options: DropInOptions) => { create(kind: 'dropin'): DropIn };
