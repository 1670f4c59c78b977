import { randomUuid } from '../../model/random-uuid';
import { LocalStorageHelper } from './local-storage-helper';

const KEY = 'tab';

/** What a full or blocked store has not taken. It lasts as long as this run. */
let unstored: string | undefined;

/** Names this tab, also after a reload. */
export function tabId(): string {
  const stored = LocalStorageHelper.getTabText(KEY);
  if (stored) return stored;
  const id = unstored ?? randomUuid();
  unstored = LocalStorageHelper.setTabText(KEY, id) ? undefined : id;
  return id;
}
