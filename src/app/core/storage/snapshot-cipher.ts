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
  await untilIdle();
  const { encrypt } = await import('./openssl-aes');
  return attempt(() => encrypt(text, passphrase));
}

export async function decryptText(passphrase: string, text: string): Promise<string | null> {
  const { decrypt } = await import('./openssl-aes');
  return attempt(() => decrypt(text, passphrase));
}

/** Saving waits for a calm moment, so that it can't hold up the first page. */
function untilIdle(): Promise<unknown> {
  return 'requestIdleCallback' in window
    ? new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 }))
    : Promise.resolve();
}

function attempt(run: () => string): string | null {
  try {
    return run() || null;
  } catch (error) {
    console.warn('Cipher failed', error instanceof Error ? error.message : '');
    return null;
  }
}
