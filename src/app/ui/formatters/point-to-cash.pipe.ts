import { Pipe, PipeTransform } from '@angular/core';
import { amountPlaces } from '../../model/currency';
import { pageGlobal } from '../../model/page-global';
import { currencyText } from './number-text';

/** What points are worth as money. Impure: the membership that sets their worth may arrive later. */
@Pipe({ name: 'pointToCash', pure: false })
export class PointToCashPipe implements PipeTransform {
  transform(points: number | null | undefined): string {
    const unit = parameter('smallestPointsUnit');
    const perUnit = unit > 0 ? unit : 1;
    const factor = parameter('redeemPointFactor');
    const usable = Math.floor((points ?? 0) / factor) * factor;
    const amount = usable / perUnit / parameter('pointToMoneyRatio');
    const ownDigits = Math.max(0, Math.round(Math.log10(perUnit)));
    const currency = pageGlobal().context?.currency || 'USD';
    // Rounded to fewer digits, 4.80 would promise 5.
    const isExact = Number(amount.toFixed(ownDigits)) === amount;
    return currencyText(amount, currency, isExact ? ownDigits : Math.max(ownDigits, amountPlaces(currency)));
  }
}

function parameter(name: string): number {
  const { membership, crm } = pageGlobal().context ?? {};
  return Number((membership as Record<string, unknown> | null | undefined)?.[name] ?? crm?.[name] ?? 1);
}
