import { Pipe, PipeTransform, inject } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { numberText } from './number-text';

/** A context or store with its currency. */
export interface CurrencyContext {
  currencySign?: string | null;
  store?: unknown;
}

/** "$ 12.5": `{{ item.price | priceDisplay: true : context }}`. */
@Pipe({ name: 'priceDisplay' })
export class PriceDisplayPipe implements PipeTransform {
  private readonly settingManager = inject(SettingManager);

  transform(
    amount: number | string | null | undefined = 0,
    showSign = true,
    context?: CurrencyContext | null,
    hideZero = false,
    gap = ' ',
  ): string {
    if (hideZero && amount === 0 && this.settingManager.get('menu.hideZeroItemPrice', false)) return '';
    const price = numberText(Number(amount ?? 0), this.settingManager.get('itemPricePrecision', -1));
    if (!showSign || !price) return price;
    const store = context?.store as CurrencyContext | null | undefined;
    const sign = context?.currencySign || store?.currencySign || '$';
    return sign === '€' ? price + gap + sign : sign + gap + price;
  }
}
