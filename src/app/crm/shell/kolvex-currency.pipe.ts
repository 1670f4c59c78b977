import { Pipe, type PipeTransform, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { currencyText } from '../../ui/formatters/number-text';

const twoDecimals = ['SG', 'MY', 'TW', 'MO', 'US', 'CA', 'IN', 'AU', 'NZ', 'TH', 'MV', 'FR', 'DE', 'PH'];
const noDecimals = ['VN', 'KR', 'ID', 'JP'];

/** "$12.5" in the brand's currency, with no more decimals than its country uses. */
@Pipe({ name: 'kolvexCurrency' })
export class KolvexCurrencyPipe implements PipeTransform {
  private readonly context = inject(AppContext);

  transform(amount: number | string | null | undefined, whole = false): string {
    if (amount === null || amount === undefined || amount === '') return '';
    const { currency, country } = this.context;
    return currencyText(Number(amount), currency || 'USD', whole ? 0 : decimalsOf(country), 0);
  }
}

function decimalsOf(country?: string): number {
  if (!country || twoDecimals.includes(country)) return 2;
  return noDecimals.includes(country) ? 0 : 1;
}
