/**
 * Takes out of the query what makes the checkout pay a table's bill or an earlier order. The query travels from page to page, and
 * the guest's next cart must not open as one of these.
 */
export const normalCheckout = { overrideMode: null, repayment: null };
