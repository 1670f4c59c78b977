import type { Router } from '@angular/router';
import type { OrderContext } from './order-context';

/** A dialog that has closed hands its dish over a moment later. */
export const BEFORE_DISH = 100;
/** Those of a payment that has left the checkout. */
const PAYING = /\/(pendingOrder|secure-verify)\b/;

/** A page above the page stands in brackets in the address. */
export const hasModal = (url: string): boolean => /^[^?]+\(/.test(url);

/**
 * Whether the guest is paying, or choosing in a page above the page: a dish may be half chosen there, at the prices that they have seen.
 * What changes by itself, or leads elsewhere, waits until they are done.
 */
export const isAtWork = ({ isPaying }: OrderContext, { url }: Router): boolean =>
  isPaying || hasModal(url) || PAYING.test(url);
