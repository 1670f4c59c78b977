/** One block of a screen that a brand lays out, and perhaps the rows inside it. "old" and "default" stand for all of them. */
export interface LayoutElement {
  title: string;
  data?: LayoutElement[] | null;
}

/** A setting below `customLayout`: the blocks for each order type. */
export type LayoutSetting = string | Record<string, LayoutElement[] | undefined>;

const everything: LayoutElement[] = [{ title: 'old' }];

export function layoutOf(setting: LayoutSetting, type: string | undefined): LayoutElement[] {
  return (typeof setting === 'object' && setting[type ?? '']) || everything;
}

export function rowsOf({ data }: LayoutElement): LayoutElement[] {
  return data ?? everything;
}
