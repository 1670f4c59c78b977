import type { DeepLinkService } from './deep-link.service';

/** Queues an ad's dish for the menu. A guest who turns back on the way there and taps again still wants one. */
export function queuePromotedItem(
  queue: DeepLinkService,
  itemId: number | string,
  isRecommend = false,
): void {
  const isWaiting = queue.orderActions.some(
    ({ action, params }) => action === 'addItem' && (params as { itemId?: unknown }).itemId === itemId,
  );
  if (!isWaiting) queue.addPendingItem(itemId, false, isRecommend);
}
