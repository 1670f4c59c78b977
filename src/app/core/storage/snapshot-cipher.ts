import { pageGlobal } from '../../model/page-global';
import { LocalStorageHelper } from './local-storage-helper';
// Never loaded on demand: a sign-in is stored at once, and a failed download must not make a stored member look like none.
import { decrypt, encrypt, encryptInBackground } from './openssl-aes';

/** From this length on, encrypting holds up a slow phone. */
const LONG_TEXT = 50_000;

/**
 * Pass phrase of encrypted snapshots; null until the context and the device id are known. The encryption is a format of the stored
 * records, no protection: on the web, both parts of the pass phrase lie beside them.
 */
export function getSnapshotPassphrase(): string | null {
  const seed = pageGlobal().context?.seed;
  const deviceId = LocalStorageHelper.getLocal<string>('deviceId');
  return seed && deviceId ? seed + deviceId : null;
}

export function encryptText(passphrase: string, text: string): string | null {
  return attempt(() => encrypt(text, passphrase));
}

/** As `encryptText`, but a long text takes a moment and leaves the page free. */
export function encryptTextSoon(passphrase: string, text: string): Promise<string> | string | null {
  if (text.length < LONG_TEXT) return encryptText(passphrase, text);
  return encryptInBackground(text, passphrase).catch(() => encrypt(text, passphrase));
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
