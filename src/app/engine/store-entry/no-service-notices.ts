/** What a guest can do instead. */
export type WayOut = 'mode' | 'store' | 'period' | 'time';

/** A reason why nothing can be ordered now. Texts are keys under "byod.components.no-service". */
export interface Notice {
  picture: 'no-mode' | 'no-service' | 'no-menu';
  title: string;
  text?: string;
  /** Whose hours stand below: the week's, or those of periods. */
  hours?: 'store' | 'court' | 'stopped' | 'mode';
  wayOut?: WayOut;
}

/** By the code that the order page or the directory found. */
export const notices: Record<string, Notice | undefined> = {
  modeNotSupported: { picture: 'no-mode', title: 'dining-mode-not-available', wayOut: 'mode' },
  modeSuspended: { picture: 'no-mode', title: 'dining-mode-suspended', wayOut: 'mode' },
  closed: { picture: 'no-service', title: 'closed-text', wayOut: 'store' },
  courtClosed: { picture: 'no-service', title: 'court-closed-text' },
  openinghours: {
    picture: 'no-menu',
    title: 'outside-operating-hours',
    text: 'visit-again',
    hours: 'store',
    wayOut: 'period',
  },
  openinghoursWithAdvanceOrder: {
    picture: 'no-menu',
    title: 'closed-selected-time-text',
    text: 'please-select-another-time',
    hours: 'store',
    wayOut: 'time',
  },
  menu: { picture: 'no-menu', title: 'preparing-menu' },
  modeUnavailable: {
    picture: 'no-menu',
    title: 'mode-closed-for-period-text',
    text: 'please-select-another-mode',
    hours: 'mode',
    wayOut: 'mode',
  },
  atRest: {
    picture: 'no-menu',
    title: 'ordering-service-unavailable',
    text: 'visit-again',
    hours: 'mode',
    wayOut: 'period',
  },
  orderingServiceUnavailable: {
    picture: 'no-menu',
    title: 'ordering-service-unavailable',
    wayOut: 'period',
  },
  sessionExpired: { picture: 'no-menu', title: 'session-expired', text: 'contact-our-staff' },
  spotClosed: { picture: 'no-menu', title: 'spot-expired', text: 'contact-our-staff' },
  courtOpeninghours: {
    picture: 'no-menu',
    title: 'court-closed-for-selected-time',
    text: 'visit-again',
    hours: 'court',
  },
  periodUnavailable: {
    picture: 'no-menu',
    title: 'period-closed-text',
    text: 'visit-again',
    hours: 'stopped',
    wayOut: 'period',
  },
  timeSlotUnavailable: {
    picture: 'no-menu',
    title: 'time-slot-unavailable',
    text: 'please-try-again-later',
    hours: 'stopped',
  },
  timeSlotUnavailableAndNoAsap: {
    picture: 'no-menu',
    title: 'time-slot-unavailable-and-no-asap',
    text: 'please-try-again-later',
    hours: 'store',
    wayOut: 'time',
  },
  urlInvalid: { picture: 'no-menu', title: 'missing-table', text: 're-scan' },
};
