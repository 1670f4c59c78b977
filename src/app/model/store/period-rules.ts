import { Data } from '../data';
import { MINUTE, Moment, clockOn } from '../time-texts';
import { OpeningHours, Slot, publicHolidays, slotOn } from './opening-hours';
import { Period } from './period';
import type { Store } from './store';

const WHOLE_DAY = 1440;

/** Whether a period of the store is open at a moment. */
export function isAvailablePeriod(store: Store, period: Period, date: Moment): boolean {
  if (!period.openings) {
    return !!(period.start || period.end) && Period.isTimeOpen(period, date);
  }
  const slot = slotOn(publicHolidays(store), period.openings, date);
  if (slot?.startTime && slot.prestopFromStart) {
    const start = clockOn(date, slot.startTime);
    if (Slot.between(start - slot.prestopFromStart * MINUTE, start, date)) {
      Data.log('the period not available', period.code);
      return false;
    }
  }
  return OpeningHours.isTimeOpen(publicHolidays(store), period.openings, date);
}

/** Whether orders for a period have stopped at a moment, which happens `prestop` minutes before its end. */
export function isPeriodClosed(store: Store, period: Period | null | undefined, time: Moment): boolean {
  if (!period) {
    return false;
  }
  const { startTime, endTime, prestop = 0 } = period;
  if (prestop === WHOLE_DAY) {
    return true;
  }
  const hours =
    OpeningHours.hoursAt(publicHolidays(store), period.openings, time) ??
    // Its own times hold every day, as a slot without dates does.
    OpeningHours.hoursAt(null, { holidays: [{ startTime, endTime }] }, time);
  return !!hours && hours.end - prestop * MINUTE < +time;
}

/** Without modes it serves them all. */
export function servesMode({ modes }: Pick<Period, 'modes'>, mode: string | null | undefined): boolean {
  return !modes?.length || modes.includes('all') || modes.includes(mode ?? '');
}

/** Minutes that pickup takes in addition. */
export function getPickupDelayTime(store: Store | null | undefined): number {
  return Number(store?.pos?.pickupDelay) || 0;
}

export function getDeliveryDelayTime(store: Store | null | undefined): number {
  return Number(store?.pos?.deliveryDelay) || 0;
}
