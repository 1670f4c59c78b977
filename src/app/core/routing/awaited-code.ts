import { LocalStorageHelper } from '../storage/local-storage-helper';
import type { AuxInput } from './modal-stack';

const KEY = 'awaitedCode';
/** About as long as a code is good, in milliseconds. */
const LIFETIME = 15 * 60_000;

/** The login is at the step where it asks for a code. Browsers drop a tab while its guest looks for that in the mail app. */
export interface AwaitedCode {
  brandId?: number;
  /** Of the login's modal, with what it was opened for. */
  path?: string;
  input?: AuxInput;
  returnUrl?: string;
  sent: number;
  /** An e-mail address, or a phone. */
  contact: { email: string } | { countryCode: string; phone: string };
  /** The backend's, about the account. */
  check: object;
}

export function noteAwaitedCode(code: AwaitedCode): void {
  LocalStorageHelper.setSessionStorage(KEY, code);
}

export function findAwaitedCode(brandId: number | undefined): AwaitedCode | undefined {
  const code = LocalStorageHelper.getSessionStorage<AwaitedCode>(KEY);
  return code && code.brandId === brandId && Date.now() - code.sent < LIFETIME ? code : undefined;
}

/** Whoever uses the browser next must not find the address. */
export function forgetAwaitedCode(): void {
  LocalStorageHelper.removeSessionStorage(KEY);
}
