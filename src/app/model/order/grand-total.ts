import { placesOfCurrency } from '../currency';
import { RoundingHelper } from '../rounding-helper';
import type { Order } from './order';

/** Currencies, by their first two letters, whose sums backends keep at one decimal place, whatever the currency has. */
const withOnePlace = ['HK', 'TW', 'MO', 'IN', 'VN', 'NZ', 'KR', 'ID', 'TH', 'JP'];

/** Their discounts have one place too, and so have those in ringgit and yuan. */
const withOnePlaceOff = [...withOnePlace, 'MY', 'CN'];

const placesOf = (currency: string | null | undefined, onePlace: string[]): number =>
  onePlace.includes(currency?.slice(0, 2) ?? '') ? 1 : (placesOfCurrency(currency) ?? 1);

/** Decimal places of an order's sum. */
export function currencyPrecision(currency: string | null | undefined): number {
  return placesOf(currency, withOnePlace);
}

export function discountPrecision(currency: string | null | undefined): number {
  return placesOf(currency, withOnePlaceOff);
}

/** How a store rounds the sum of an order beyond what its currency asks for. */
export interface TrimSettings {
  checkoutTrimDecimals?: unknown;
  checkoutTrimDecimalsMode?: unknown;
  checkoutTrimDecimalsPlace?: unknown;
}

const trimModes = new Map<unknown, (amount: number, places: number) => number>([
  ['rounddown', RoundingHelper.floor],
  ['roundup', RoundingHelper.ceil],
  ['roundhalfup', RoundingHelper.round],
  ['roundtonear5', RoundingHelper.roundToNearest5],
]);

function trimPlaces(settings: TrimSettings, currency: string | undefined): number {
  const places = settings.checkoutTrimDecimalsPlace;
  return typeof places === 'number' && places >= 0 ? places : currencyPrecision(currency);
}

/** Decimal places of tax amounts. */
export function taxPrecision(settings: TrimSettings, currency: string | undefined): number {
  return settings.checkoutTrimDecimals ? trimPlaces(settings, currency) : currencyPrecision(currency);
}

export function safeNumber(value: unknown): number {
  return Number(value) || 0;
}

/** What the guest pays: never below zero. */
export function grandTotal(order: Order, settings: TrimSettings, currency: string | undefined): number {
  const added = order.taxes?.length
    ? order.taxes
        .filter((entry) => !entry.inclusive)
        .reduce((sum, entry) => sum + safeNumber(entry.amount), 0)
    : safeNumber(order.tax);
  const { total, discount, handling, serviceCharge, shipping } = order;
  const parts = [total, handling, serviceCharge, shipping].map(safeNumber);
  const sum = RoundingHelper.sum([...parts, added, -safeNumber(discount)]);
  return Math.max(trim(sum, settings, currency), 0);
}

function trim(sum: number, settings: TrimSettings, currency: string | undefined): number {
  const mode = settings.checkoutTrimDecimalsMode;
  if (!settings.checkoutTrimDecimals || !mode) {
    return RoundingHelper.round(sum, currencyPrecision(currency));
  }
  const rounding = trimModes.get(mode);
  if (!rounding) {
    console.warn('invalid checkoutTrimDecimalsMode setting', settings);
  }
  return (rounding ?? RoundingHelper.round)(sum, trimPlaces(settings, currency));
}

/** What the discounts left over because they were worth more than the order. */
export function overpaid(order: Order): number {
  return (order.discounts ?? []).reduce((sum, discount) => sum + safeNumber(discount.overpay), 0);
}
