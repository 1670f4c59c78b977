import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';
import { concatBytes, randomBytes } from '@noble/hashes/utils.js';

const MARKER = new TextEncoder().encode('Salted__');

/** What `openssl enc -aes-256-cbc -md md5 -a -A` writes. */
export function encrypt(text: string, passphrase: string): string {
  const salt = randomBytes(8);
  const { key, iv } = deriveKey(passphrase, salt);
  return toBase64(concatBytes(MARKER, salt, cbc(key, iv).encrypt(new TextEncoder().encode(text))));
}

/** The same by the browser's own cipher, which leaves the page free meanwhile. Rejects where there is none, as on an insecure page. */
export async function encryptInBackground(text: string, passphrase: string): Promise<string> {
  // The answer that brought so long a text has kept the page busy enough.
  await new Promise((done) => setTimeout(done));
  const salt = randomBytes(8);
  const { key, iv } = deriveKey(passphrase, salt);
  const secret = await crypto.subtle.importKey('raw', key, 'AES-CBC', false, ['encrypt']);
  const bytes = await crypto.subtle.encrypt({ name: 'AES-CBC', iv }, secret, new TextEncoder().encode(text));
  return toBase64(concatBytes(MARKER, salt, new Uint8Array(bytes)));
}

/** Throws when the pass phrase or the data is wrong. */
export function decrypt(data: string, passphrase: string): string {
  const bytes = Uint8Array.from(atob(data), (char) => char.charCodeAt(0));
  if (MARKER.some((byte, at) => bytes[at] !== byte)) throw new Error('Not in the salted form');
  const { key, iv } = deriveKey(passphrase, bytes.subarray(8, 16));
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, iv).decrypt(bytes.subarray(16)));
}

/** EVP_BytesToKey with MD5 and one round: 32 bytes of key, 16 of initialisation vector. */
function deriveKey(passphrase: string, salt: Uint8Array): Record<'key' | 'iv', Uint8Array<ArrayBuffer>> {
  const secret = concatBytes(new TextEncoder().encode(passphrase), salt);
  let block = new Uint8Array();
  let out = new Uint8Array();
  while (out.length < 48) {
    block = new Uint8Array(md5(concatBytes(block, secret)));
    out = new Uint8Array(concatBytes(out, block));
  }
  return { key: out.slice(0, 32), iv: out.slice(32, 48) };
}

function toBase64(bytes: Uint8Array & { toBase64?(): string }): string {
  if (bytes.toBase64) return bytes.toBase64();
  let binary = '';
  // Spreading the bytes takes longer than encrypting them.
  for (let at = 0; at < bytes.length; at += 0x8000)
    binary += Reflect.apply(String.fromCharCode, null, bytes.subarray(at, at + 0x8000));
  return btoa(binary);
}
