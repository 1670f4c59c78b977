import { secureUrl } from './links';
import { noteAnswer } from './note-answer';
import { pageGlobal } from './page-global';

/** A record as the backend sends it. */
export type Json = Record<string, unknown>;

/** A model class that can be made without arguments. */
export type DataClass<T extends Data = Data> = new () => T;

/** Pictures of a record by their name, for example "default". */
export type ImageMap = Record<string, { url?: string; width?: number; height?: number } | undefined>;

/** Hosts that give a picture in the size that its address asks for, each in its own way. */
const googleImageHost = 'googleusercontent.com';
const resizingImageHosts = ['img-cn1.kolvex.example', 'img-cn2.kolvex.example', 'img-cn3.kolvex.example'];

/** Base of every record: turns JSON into instances and finds pictures and texts in the guest's language. */
export class Data {
  static debug = false;

  /** Fields that are null or absent in the JSON keep the defaults of the class. */
  static toData<T extends Data>(cls: DataClass<T>, json: object): T {
    const data = new cls();
    const fields = data as unknown as Json;
    for (const [key, value] of Object.entries(json)) {
      if (value !== null && value !== undefined) {
        // Fails in silence for what the class works out itself.
        Reflect.set(fields, key, data.toProperty(key, value));
      }
    }
    return data;
  }

  static toDataArray<T extends Data>(cls: DataClass<T>, list: readonly object[]): T[] {
    return soundRecords(list, cls).map((json) => Data.toData(cls, json));
  }

  static getImage(
    record: { images?: ImageMap | null } | null | undefined,
    name: string,
    width = 0,
    crop = false,
  ): string | null {
    const url = record?.images?.[name]?.url;
    return url ? Data.getImageUrl(url, width, crop) : null;
  }

  static getImageUrl(url: string | null | undefined, width = 0, crop = false): string | null {
    if (!url) {
      return null;
    }
    const size = Math.floor(width || 0);
    let sized = url;
    if (size && url.indexOf(googleImageHost) > 0) {
      sized = `${url}=s${size}${crop ? '-c' : ''}`;
    } else if (size && resizingImageHosts.some((host) => url.indexOf(host) > 0)) {
      sized = `${url}?x-oss-process=image/resize${crop ? ',m_fill' : ''},w_${size}`;
    }
    return secureUrl(sized);
  }

  /** Leaves cache fields out of JSON that goes to the backend. */
  static JsonReplacer(this: void, key: string, value: unknown): unknown {
    return key.startsWith('_') ? undefined : value;
  }

  static clearCache(record: object): void {
    for (const key of Object.keys(record)) {
      if (key.startsWith('_')) {
        delete (record as Json)[key];
      }
    }
  }

  static cloneArray<T extends Data>(cls: DataClass<T>, list: readonly Data[]): T[] {
    return list.map((data) => data.clone(cls));
  }

  static remove<T>(list: T[], element: T): void {
    const index = list.indexOf(element);
    if (index >= 0) {
      list.splice(index, 1);
    }
  }

  static replace<T extends { id?: unknown }>(list: T[], record: T): void {
    const index = record.id ? list.findIndex((element) => element.id === record.id) : -1;
    if (index >= 0) {
      list[index] = record;
    }
  }

  static log(label: string, value?: unknown): void {
    if (Data.debug) {
      console.log(label, value);
    }
  }

  /** Classes with nested records override this and convert them. */
  toProperty(_key: string, value: unknown): unknown {
    return value;
  }

  getImage(name: string, width = 0, crop = false): string | null {
    return Data.getImage(this as { images?: ImageMap }, name, width, crop);
  }

  /** The field in the guest's language, or else the plain field. */
  lookup(field: string): string {
    const fields = this as unknown as Record<string, string>;
    const language = pageGlobal().context?.userLang;
    return (language && fields[`${field}_${language}`]) || fields[field];
  }

  get name18n(): string {
    return this.lookup('name');
  }

  clone<T extends Data>(cls: DataClass<T>): T {
    return Object.assign(new cls(), this);
  }
}

/** Where a dish or category leads: the app follows these wherever it meets one. */
const LINKS = ['groupIds', 'mgroupIds'] as const;

/** The records of an answer's list. An odd one is left out, and takes no other away. */
export function soundRecords<T extends object>(list: readonly T[], cls: DataClass): T[] {
  const leaveOut = (field: string, fault: string, id: unknown = '') => {
    const { class: name } = new cls() as { class?: string };
    noteAnswer(`${name} ${id}`.trim(), field, `${fault}, and is left out`);
    return false;
  };
  return list.filter((record) => {
    if (!record || typeof record !== 'object') return leaveOut(`${record}`, 'is no record');
    const fields = record as Json;
    const odd = LINKS.find((field) => !Array.isArray(fields[field] ?? []));
    return !odd || leaveOut(odd, 'has to be a list', fields['id']);
  });
}

export class Image extends Data {
  declare url?: string;
  width = 0;
  height = 0;
}
