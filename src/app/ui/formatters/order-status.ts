/** The progress of an order; statuses such as "cancelled" are no step of it. */
const progress = ['pending', 'paying', 'paid', 'scheduled', 'sending', 'received', 'ready', 'completed'];

export interface OrderWithStatus {
  status?: string | null;
  /** A food-court order has one order for each store. */
  subs?: readonly OrderWithStatus[] | null;
}

/** The status of an order; a food-court order is as far as the store that is furthest behind. */
export function combinedStatus(order: OrderWithStatus | null | undefined): string {
  const levels = (order?.subs ?? [])
    .map(({ status }) => progress.indexOf(status ?? ''))
    .filter((level) => level >= 0);
  return (levels.length ? progress[Math.min(...levels)] : order?.status) ?? '';
}
