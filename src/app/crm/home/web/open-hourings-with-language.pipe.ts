import { Injectable, Pipe, PipeTransform } from '@angular/core';
import type { Translator } from '../../../model/time-texts';
import { hoursInLanguage } from './opening-hours-texts';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'openHouringsWithLanguage' })
export class OpenHouringsWithLanguagePipe implements PipeTransform {
  transform(value: string, language: string, kind: string, translator: Translator): string {
    return hoursInLanguage(value, language, kind, translator);
  }
}
