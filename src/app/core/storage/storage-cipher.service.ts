import { Injectable } from '@angular/core';
import { pageGlobal } from '../../model/page-global';
import { decrypt, encrypt } from './openssl-aes';

/** Encrypts every stored value where the edition asks for it. */
@Injectable({ providedIn: 'root' })
export class StorageCipherService {
  private deviceId: Promise<string | null> = readDeviceId();

  /** Pass phrase of the encrypted store; null while the context, its flag or the shell's device id is missing. */
  async getkey(): Promise<string | null> {
    const { seed, config } = pageGlobal().context ?? {};
    if (!seed || !config?.data?.enabledCryptoEs) return null;
    const deviceId = (await this.deviceId) ?? (await (this.deviceId = readDeviceId()));
    return deviceId && seed + deviceId;
  }

  /** Rejects when the cipher fails, so that nothing is stored in place of the old value. */
  async encrypt(text: string): Promise<string> {
    const key = await this.getkey();
    if (!key || !text) return text;
    return encrypt(text, key);
  }

  /** An empty text when the value cannot be decrypted. */
  async decrypt(text: string): Promise<string> {
    const key = await this.getkey();
    if (!key || !text) return text;
    try {
      return decrypt(text, key) || text;
    } catch {
      console.warn('Cannot decrypt a stored value');
      return '';
    }
  }
}

/** Only the shell has a device identifier of its own. */
async function readDeviceId(): Promise<string | null> {
  const shell = (window as { Capacitor?: { isNativePlatform?(): boolean } }).Capacitor;
  if (!shell?.isNativePlatform?.()) return null;
  try {
    const { Device } = await import('@capacitor/device');
    const info: { identifier?: string; uuid?: string } = await Device.getId();
    return info.identifier || info.uuid || null;
  } catch (error) {
    console.warn('No device id', error);
    return null;
  }
}
