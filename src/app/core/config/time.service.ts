import { Injectable } from '@angular/core';
import { MINUTE, convertNowDateToStoreTimeZone, fromStoreTimeZone } from '../../model/time-texts';

const HALF_MINUTE = 30_000;

/** The device's clock, corrected by the server's, and the way between the device's time zone and a store's. */
@Injectable({ providedIn: 'root' })
export class TimeService {
  /** Correction in milliseconds. */
  offset = 0;
  private isVerified = false;

  getRawTime(): number {
    return Date.now();
  }

  getTime(): number {
    return this.getRawTime() + this.offset;
  }

  getTimeObject(): Date {
    return new Date(this.getTime());
  }

  /** Small differences are network delay, so they do not count. */
  setServerVerifiedTime(serverTime: number): void {
    this.isVerified = true;
    const difference = serverTime - this.getRawTime();
    this.offset =
      Math.abs(difference) < MINUTE ? 0 : Math.floor(difference / HALF_MINUTE + 0.5) * HALF_MINUTE;
    if (this.offset) console.log('Adjust time with offset: ' + this.offset);
  }

  /** Lists of stores come before a menu, which sets the clock in any case. */
  noteServerTime(serverTime: number): void {
    if (!this.isVerified) this.setServerVerifiedTime(serverTime);
  }

  isSameDay(a: number | Date, b: number | Date = this.getTime()): boolean {
    return new Date(a).toDateString() === new Date(b).toDateString();
  }

  /** A time whose reading on the device shows the store's wall clock. Never compare it with a real time stamp. */
  convertNowDateToStoreTimeZone(zone?: string | null, time?: number | null, date?: Date | null): number {
    return convertNowDateToStoreTimeZone(zone, time ?? date ?? this.getTime()).getTime();
  }

  /** The real moment of a wall-clock time of the store that was read as the device's; `reverse` goes the other way. */
  changeStoreLocalTimeZone(zone?: string | null, time = this.getTime(), reverse = false): number {
    return reverse ? this.convertNowDateToStoreTimeZone(zone, time) : fromStoreTimeZone(zone, time);
  }
}
