import type { DirectoryContext } from '../../core/context/directory-context';
import { NavParams } from '../../core/routing/nav-params';
import type { OrderNowRecord } from '../../core/routing/order-records';

/** Where a member page starts ordering: the order that has begun goes on, as from the home page; whoever sits at a table stays there. */
export function orderingPlace(
  { lastChoice }: DirectoryContext,
  params = new NavParams(),
): Pick<OrderNowRecord, 'storeId' | 'mode' | 'key' | 'spot'> {
  const [storeId, mode, key, spot] = ['storeId', 'mode', 'key', 'spot'].map((name) => params.get(name));
  const begun = key || spot ? null : lastChoice;
  return { storeId: begun?.storeId ?? storeId, mode: begun?.mode ?? mode, key, spot };
}
