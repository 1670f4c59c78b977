/** The text key that names the time of an order in this mode. */
export function timeLabelOf(mode: string | null | undefined): string {
  if (mode === 'delivery') return 'byod.pages.checkout-page.scheduled-delivery-order-time';
  return mode === 'dinein'
    ? 'byod.pages.checkout-page.scheduled-dinein-order-time'
    : 'byod.pages.checkout-page.scheduled-takeaway-order-time';
}
