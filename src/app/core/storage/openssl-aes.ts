import { md5 } from '@noble/hashes/legacy.js';
import { concatBytes } from '@noble/hashes/utils.js';
import { AES } from '@stablelib/aes';

const MARKER = new TextEncoder().encode('Salted__');
const BLOCK = 16;

const newSalt = () => crypto.getRandomValues(new Uint8Array(8));

/** What `openssl enc -aes-256-cbc -md md5 -a -A` writes. */
export function encrypt(text: string, passphrase: string): string {
  const salt = newSalt();
  const bytes = encryptBlocks(new TextEncoder().encode(text), deriveKey(passphrase, salt));
  return toBase64(concatBytes(MARKER, salt, bytes));
}

/** The same by the browser's own cipher, which leaves the page free meanwhile. Rejects where there is none, as on an insecure page. */
export async function encryptInBackground(text: string, passphrase: string): Promise<string> {
  // The answer that brought so long a text has kept the page busy enough.
  await new Promise((done) => setTimeout(done));
  const salt = newSalt();
  const { key, iv } = deriveKey(passphrase, salt);
  const secret = await crypto.subtle.importKey('raw', key, 'AES-CBC', false, ['encrypt']);
  const bytes = await crypto.subtle.encrypt({ name: 'AES-CBC', iv }, secret, new TextEncoder().encode(text));
  return toBase64(concatBytes(MARKER, salt, new Uint8Array(bytes)));
}

/** Throws when the pass phrase or the data is wrong. */
export function decrypt(data: string, passphrase: string): string {
  const bytes = Uint8Array.from(atob(data), (char) => char.charCodeAt(0));
  if (MARKER.some((byte, at) => bytes[at] !== byte)) throw new Error('Not in the salted form');
  const text = decryptBlocks(bytes.subarray(16), deriveKey(passphrase, bytes.subarray(8, 16)));
  return new TextDecoder('utf-8', { fatal: true }).decode(text);
}

interface Secret {
  key: Uint8Array<ArrayBuffer>;
  /** The initialisation vector. */
  iv: Uint8Array<ArrayBuffer>;
}

/** Each block is mixed with the one before. The last one is filled up with bytes that say how many they are. */
function encryptBlocks(text: Uint8Array, { key, iv }: Secret): Uint8Array {
  const aes = new AES(key, true);
  const filling = BLOCK - (text.length % BLOCK);
  const bytes = new Uint8Array(text.length + filling).fill(filling);
  bytes.set(text);
  for (let at = 0, before = iv; at < bytes.length; at += BLOCK) {
    const block = bytes.subarray(at, at + BLOCK);
    mix(block, before);
    aes.encryptBlock(block, block);
    before = block;
  }
  return bytes;
}

function decryptBlocks(bytes: Uint8Array, { key, iv }: Secret): Uint8Array {
  const aes = new AES(key);
  const text = new Uint8Array(bytes.length);
  for (let at = 0, before: Uint8Array = iv; at < bytes.length; at += BLOCK) {
    const block = text.subarray(at, at + BLOCK);
    const source = bytes.subarray(at, at + BLOCK);
    aes.decryptBlock(source, block);
    mix(block, before);
    before = source;
  }
  const filling = text.at(-1) ?? 0;
  const isFilled =
    filling > 0 && filling <= BLOCK && text.subarray(-filling).every((byte) => byte === filling);
  if (!isFilled) throw new Error('Damaged, or encrypted with another pass phrase');
  return text.subarray(0, -filling);
}

function mix(block: Uint8Array, other: Uint8Array): void {
  for (let at = 0; at < BLOCK; at++) block[at] ^= other[at];
}

/** EVP_BytesToKey with MD5 and one round: 32 bytes of key, 16 of initialisation vector. */
function deriveKey(passphrase: string, salt: Uint8Array): Secret {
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
