import { randomUuid } from '../../model/random-uuid';
import { LocalStorageHelper } from './local-storage-helper';

const KEY = 'tab';

/** Names this tab, also after a reload. */
export function tabId(): string {
  const id = LocalStorageHelper.getTabText(KEY) ?? randomUuid();
  LocalStorageHelper.setTabText(KEY, id);
  return id;
}
