import { Pipe, type PipeTransform, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { currencyText } from '../../ui/formatters/number-text';

const twoDecimals = ['SG', 'MY', 'TW', 'MO', 'US', 'CA', 'IN', 'AU', 'NZ', 'TH', 'MV', 'FR', 'DE', 'PH'];
const noDecimals = ['VN', 'KR', 'ID', 'JP'];

/** "$12.50" in the brand's currency, with the decimals that its country uses, or "$12". */
@Pipe({ name: 'kolvexCurrency' })
export class KolvexCurrencyPipe implements PipeTransform {
  private readonly context = inject(AppContext);

  transform(amount: number | string | null | undefined, whole = false): string {
    if (amount === null || amount === undefined || amount === '') return '';
    const { currency, country } = this.context;
    const digits = whole ? 0 : decimalsOf(country);
    return currencyText(
      Number(amount),
      currency || 'USD',
      digits,
      Number.isInteger(Number(amount)) ? 0 : digits,
    );
  }
}

function decimalsOf(country?: string): number {
  if (!country || twoDecimals.includes(country)) return 2;
  return noDecimals.includes(country) ? 0 : 1;
}
