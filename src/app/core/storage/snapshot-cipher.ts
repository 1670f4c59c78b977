import { pageGlobal } from '../../model/page-global';
import { LocalStorageHelper } from './local-storage-helper';
// Never loaded on demand: a sign-in is stored at once, and a failed download must not make a stored member look like none.
import { decrypt, encrypt } from './openssl-aes';

/** Pass phrase of encrypted snapshots; null until the context and the device id are known. It is never stored. */
export function getSnapshotPassphrase(): string | null {
  const seed = pageGlobal().context?.seed;
  const deviceId = LocalStorageHelper.getLocal<string>('deviceId');
  return seed && deviceId ? seed + deviceId : null;
}

export function encryptText(passphrase: string, text: string): string | null {
  return attempt(() => encrypt(text, passphrase));
}

export function decryptText(passphrase: string, text: string): string | null {
  return attempt(() => decrypt(text, passphrase));
}

function attempt(run: () => string): string | null {
  try {
    return run() || null;
  } catch (error) {
    console.warn('Cipher failed', error instanceof Error ? error.message : '');
    return null;
  }
}
