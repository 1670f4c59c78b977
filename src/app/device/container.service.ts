import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../core/platform/platform.service';

/** What the app around the page can do for it. */
@Injectable({ providedIn: 'root' })
export class ContainerService {
  private readonly platformService = inject(PlatformService);

  /** The text may come from a scanned code, so only web addresses are opened. */
  openBrowser({ url }: { url?: string | null }): void {
    if (url && /^https?:\/\//i.test(url)) this.platformService.openExternalLink(url);
  }
}
