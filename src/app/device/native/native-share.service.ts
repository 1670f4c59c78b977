import { Injectable } from '@angular/core';
import { inShell } from '../../core/platform/shell';
import type { ShareOptions } from '../share-options';

/** The phone's share sheet, or the browser's where there is one. */
@Injectable({ providedIn: 'root' })
export class NativeShareService {
  async share(options: ShareOptions): Promise<void> {
    try {
      if (inShell()) await (await import('@capacitor/share')).Share.share(options);
      else await navigator.share?.({ title: options.title, text: options.text, url: options.url });
    } catch (error) {
      console.log('Not shared:', error);
    }
  }
}
