/** Small JSON values in the page's own stores. Failures are logged, never thrown: a full or blocked store must not stop the app. */
export class LocalStorageHelper {
  static getLocal<T = unknown>(key: string): T | null {
    return read(() => localStorage.getItem(key));
  }

  /** False when the store hasn't taken it. */
  static setLocal(key: string, value: unknown): boolean {
    return write(() => localStorage.setItem(key, this.serialize(value)));
  }

  /** For the few keys that hold bare text. */
  static getText(key: string): string | null {
    return attempt(() => localStorage.getItem(key));
  }

  static setText(key: string, text: string): void {
    write(() => localStorage.setItem(key, text));
  }

  static remove(key: string): void {
    write(() => localStorage.removeItem(key));
  }

  static getSessionStorage<T = unknown>(key: string): T | null {
    return read(() => sessionStorage.getItem(key));
  }

  static setSessionStorage(key: string, value: unknown): void {
    write(() => sessionStorage.setItem(key, this.serialize(value)));
  }

  static removeSessionStorage(key: string): void {
    write(() => sessionStorage.removeItem(key));
  }

  static serialize(value: unknown): string {
    return JSON.stringify(value) ?? 'null';
  }

  /** Throws when the text is no JSON. */
  static deserialize<T = unknown>(text: string | null | undefined): T | null {
    return !text || text === 'undefined' ? null : (JSON.parse(text) as T);
  }
}

/** No method: the page's first script has the class, too, and every guest waits for it. */
export function localKeys(): string[] {
  return attempt(() => Object.keys(localStorage)) ?? [];
}

function read<T>(get: () => string | null): T | null {
  return attempt(() => LocalStorageHelper.deserialize<T>(get()));
}

function attempt<T>(get: () => T): T | null {
  try {
    return get();
  } catch (error) {
    console.warn('Cannot read from the page store', error);
    return null;
  }
}

function write(set: () => void): boolean {
  try {
    set();
    return true;
  } catch (error) {
    console.warn('Cannot write to the page store', error);
    return false;
  }
}
