import { Pipe, PipeTransform } from '@angular/core';
import { pageGlobal } from '../../model/page-global';

/** The name of one of the current food court's stores. */
@Pipe({ name: 'subStoreName' })
export class SubStoreNamePipe implements PipeTransform {
  transform(storeId: number | string | null | undefined, lang: string | null = 'en', field = 'name'): string {
    if (!storeId) return '';
    const stores = pageGlobal().context?.court?.['stores'] as Record<string, unknown>[] | undefined;
    const store = stores?.find(({ id }) => `${id}` === `${storeId}`);
    return (store?.[!lang || lang === 'en' ? 'name' : `${field}_${lang}`] as string | undefined) ?? '';
  }
}
