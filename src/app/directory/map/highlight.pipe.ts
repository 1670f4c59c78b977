import { Pipe, type PipeTransform } from '@angular/core';
import { escapeHtml } from '../../model/escape-html';
const escapePattern = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Markup of a text in which the words of the query stand out. */
@Pipe({ name: 'highlight' })
export class HighlightPipe implements PipeTransform {
  transform(text: string | null | undefined, query: string | null | undefined): string {
    const words = (query?.match(/\S+/g) ?? []).sort((a, b) => b.length - a.length);
    if (!words.length) return escapeHtml(text ?? '');
    // Split by a group, the found words stand at the odd places.
    return (text ?? '')
      .split(new RegExp(`(${words.map(escapePattern).join('|')})`, 'i'))
      .map(escapeHtml)
      .map((piece, at) => (at % 2 ? `<span class="highlight font-semibold">${piece}</span>` : piece))
      .join('');
  }
}
