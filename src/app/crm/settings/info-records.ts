export const ARTICLES_URL = '/api/v1/store/article.json';

/** An article or an agreement; its `title` and `body` come with their language variants. */
export interface InfoRecord {
  trigger?: string | string[];
  storeIds?: (number | string)[] | null;
}

export function withTrigger(records: InfoRecord[] | null | undefined, trigger: string): InfoRecord[] {
  return (records ?? []).filter((record) => record.trigger?.includes(trigger));
}

export function listsStore({ storeIds }: InfoRecord, storeId: unknown): boolean {
  return !!storeIds?.some((id) => Number(id) === Number(storeId));
}
