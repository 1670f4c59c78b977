import { Pipe, type PipeTransform } from '@angular/core';
import { Data } from '../model/data';
import { withoutSession } from '../model/links';

const SESSION_FIELDS = ['sessionId', 'sessionToken', 'sid'];

interface Masking {
  indent?: number;
  /** Further fields to hide. */
  also?: string[];
  /** In the app's own records, fields that begin with "_" are caches; in a container's answer they are not. */
  isForeign?: boolean;
}

/** JSON for a log or the screen, which testers photograph and pass on: no session id is in it. */
export function maskedJson(value: unknown, { indent, also = [], isForeign }: Masking = {}): string {
  const hidden = [...SESSION_FIELDS, ...also];
  const mask = (name: string, field: unknown) => {
    if (field && hidden.includes(name)) return '***';
    if (typeof field === 'string') return withoutSession(field);
    return isForeign ? field : Data.JsonReplacer(name, field);
  };
  return JSON.stringify(value ?? null, mask, indent);
}

/** Impure, since queues and orders change in place. */
@Pipe({ name: 'maskedJson', pure: false })
export class MaskedJsonPipe implements PipeTransform {
  transform(value: unknown, masking?: Masking): string {
    return maskedJson(value, { indent: 2, ...masking });
  }
}
