import type { LayoutElement, LayoutSetting } from '../../core/config/settings';

const everything: LayoutElement[] = [{ title: 'old' }];

export function layoutOf(setting: LayoutSetting, type: string | undefined): LayoutElement[] {
  return (typeof setting === 'object' && setting[type ?? '']) || everything;
}

export function rowsOf({ data }: LayoutElement): LayoutElement[] {
  return data ?? everything;
}
