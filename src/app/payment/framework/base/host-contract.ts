import { InjectionToken } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { Observable } from 'rxjs';
import type { Member } from '../../../model/member/member';
import type { PaymentCharge, PostedAnswer } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';

/** What a component hands its host to post the order with. */
export interface PaymentStartResult {
  /** Hosts ignore a result that has it set. */
  async?: boolean;
  /** Only the e-wallet has none. */
  charge?: PaymentCharge | null;
  /** The component has posted and verified the order itself; the first of these is the answer. */
  ordersAfterServerVerify?: PlacedOrder[];
  /** Called after the host has handled the answer. */
  successCallback?: (answer: PostedAnswer) => void;
  /** Called before the host's alert. */
  failCallback?: (error: unknown) => void;
  /** The hotel guest, sent as the order's member. */
  pmsMember?: Partial<Member>;
}

export type PaymentStarted = (result: PaymentStartResult) => void;
export type PaymentFailed = (error?: { message?: string }) => void;

/** The figures of a calculated order that components follow. */
export interface CalculatedAmounts {
  chargeAmount?: number;
  grandTotal?: number;
}

/** What a host sets on a component, after its constructor and before its start. Only the checkout sets all callbacks. */
export interface PaymentHooks {
  /** Runs the host's own pay path, which ends in `startPayment`. */
  preStartPaymentCallback?: () => void;
  /** For a sheet that opens only within the tap. False when the order lacks something; the host then shows what. */
  mayOpenSheet?: () => boolean;
  /** Every calculation of the order; nothing when it failed. */
  calculateSubject$?: Observable<CalculatedAmounts | null | undefined>;
  /** Shows the bank's 3-D Secure page. */
  secureVerifyCallback?: (html: string) => void;
  /** Posts the order for a wallet that started by its own button. */
  payClickCallback?: PaymentStarted;
  paidedCallback?: (order: PlacedOrder) => void;
  /** The gateway's answer got lost, and the money may have moved: the host finds out, and tells. */
  unansweredCallback?: () => void;
  /** Set by a host that sells no food: it leads on in place of the order's page, and the cart stays. */
  landingCallback?: (order: PlacedOrder) => void;
  /** Shows a gateway's drop-in, for a host that a modal would replace. */
  openDropIn?: (input: object) => void;
  /** The host's own form for the contact. The component's shows and changes the same. Null where the host posts none. */
  contact?: FormGroup | null;
  isEwalletCheckoutPage?: boolean;
  /** The calculated top-up. */
  ewalletOrder?: CalculatedAmounts | null;
}

/** The name under which the table of payments chose the component; one class may stand for several names. */
export const PAYMENT_SELECTOR = new InjectionToken<string>('PAYMENT_SELECTOR');
