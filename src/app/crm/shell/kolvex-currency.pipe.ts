import { Pipe, type PipeTransform, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { placesOfCurrency } from '../../model/currency';
import { currencyText } from '../../ui/formatters/number-text';

/** Countries whose members read fewer decimals than the currency has. */
const fewerDecimals: Record<string, number | undefined> = { HK: 1, CN: 1, ID: 0, JP: 0, KR: 0, VN: 0 };

/** "$12.50" in the brand's currency, or "$12". */
@Pipe({ name: 'kolvexCurrency' })
export class KolvexCurrencyPipe implements PipeTransform {
  private readonly context = inject(AppContext);

  transform(amount: number | string | null | undefined, whole = false): string {
    if (amount === null || amount === undefined || amount === '') return '';
    const { country = '' } = this.context;
    const currency = this.context.currency || 'USD';
    const digits = whole ? 0 : (fewerDecimals[country] ?? placesOfCurrency(currency) ?? 2);
    return currencyText(Number(amount), currency, digits, Number.isInteger(Number(amount)) ? 0 : digits);
  }
}
