import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

interface StatusName {
  nameZh?: string;
  nameEn?: string;
}

/** A context record; its brand may name the order statuses in its own words. */
export interface StatusContext {
  brand?: unknown;
}

/** What an order status is called for one type of order. */
@Pipe({ name: 'statusDisplay', pure: false })
export class StatusDisplayPipe implements PipeTransform {
  private readonly translator = inject(TranslateService);

  transform(
    status: string | null | undefined,
    type?: string | null,
    lang: string | null = 'en',
    context?: StatusContext | null,
  ): string {
    if (!status) return '';
    const brand = context?.brand as
      { config?: { general?: Record<string, StatusName | undefined> }[] } | undefined;
    const name = brand?.config?.[0]?.general?.[status];
    const own = lang?.startsWith('zh') ? name?.nameZh : lang === 'en' ? name?.nameEn : undefined;
    if (own) return own;
    // Most types of order call a status the same.
    return (
      this.text(`status.${type === 'pos' ? 'byod' : type}.${status}`) || this.text(`status.any.${status}`)
    );
  }

  /** A status that no text names shows nothing rather than its key. */
  private text(key: string): string {
    const text = this.translator.instant(key) as string;
    return text === key ? '' : text;
  }
}
