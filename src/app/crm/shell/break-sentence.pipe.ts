import { Pipe, type PipeTransform } from '@angular/core';

/** Cuts a text after so many words. Very long "words" are text without blanks: then as many characters stay. */
@Pipe({ name: 'breakSentence' })
export class BreakSentencePipe implements PipeTransform {
  transform(text: string | null | undefined, limit = 10): string {
    const words = text?.split(' ') ?? [];
    if (words.length <= limit) return text ?? '';
    const hasLongWord = words.some((word) => word.length > 3 * limit);
    return `${hasLongWord ? words[0].slice(0, limit) : words.slice(0, limit).join(' ')}...`;
  }
}
