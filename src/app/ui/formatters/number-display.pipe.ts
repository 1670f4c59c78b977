import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Groups the whole digits in threes and leaves the decimals as they are. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'numberDisplay' })
export class NumberDisplayPipe implements PipeTransform {
  transform(value: number | string | null | undefined): string {
    if (value === null || value === undefined || value === '' || Number.isNaN(value)) return '';
    const sign = typeof value === 'number' && value < 0 ? '-' : '';
    const [whole, decimals] = (typeof value === 'number' ? `${Math.abs(value)}` : value).split('.');
    const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ',');
    return sign + grouped + (decimals ? `.${decimals}` : '');
  }
}
