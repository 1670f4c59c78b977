import { LocalStorageHelper } from './local-storage-helper';

const KEY = 'leftToPay';
/** Payment pages give up sooner, in milliseconds. */
const LONGEST_PAYMENT = 60 * 60_000;

/** The browser or a wallet app leaves for a payment page. The way back may open in another tab. */
export function noteLeftToPay(): void {
  LocalStorageHelper.setLocal(KEY, Date.now());
}

/** Only then can an address speak for a payment page: anybody can write a text into a link. */
export function hasLeftToPay(): boolean {
  const time = Number(LocalStorageHelper.getLocal(KEY));
  return Math.abs(Date.now() - time) < LONGEST_PAYMENT;
}
