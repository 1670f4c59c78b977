import { Pipe, type PipeTransform } from '@angular/core';

/** The words of a text that may hold markup, with its line breaks. */
@Pipe({ name: 'plainText' })
export class PlainTextPipe implements PipeTransform {
  transform(text: string): string {
    if (!/[<&]/.test(text)) return text;
    const lines = text.replace(/<br\s*\/?>|<\/(p|div|li|h\d)>/gi, '\n');
    const { body } = new DOMParser().parseFromString(lines, 'text/html');
    body.querySelectorAll('script, style').forEach((code) => code.remove());
    return body.textContent.trim();
  }
}
