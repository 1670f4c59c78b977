import { pageGlobal } from '../../model/page-global';
import { LocalStorageHelper } from './local-storage-helper';

/** Pass phrase of encrypted snapshots; null until the context and the device id are known. It is never stored. */
export function getSnapshotPassphrase(): string | null {
  const seed = pageGlobal().context?.seed;
  const deviceId = LocalStorageHelper.getLocal<string>('deviceId');
  return seed && deviceId ? seed + deviceId : null;
}

// The cipher is loaded with its first use: most first visits have nothing to decrypt.
export async function encryptText(passphrase: string, text: string): Promise<string | null> {
  const { encrypt } = await import('./openssl-aes');
  return attempt(() => encrypt(text, passphrase));
}

export async function decryptText(passphrase: string, text: string): Promise<string | null> {
  const { decrypt } = await import('./openssl-aes');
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
