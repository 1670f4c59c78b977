import { Injectable, inject } from '@angular/core';
import { ActivationEnd, type Data, Router, RoutesRecognized } from '@angular/router';

/** Every page opened since the last one that starts anew. Counts from its creation on. */
@Injectable({ providedIn: 'root' })
export class PageHistory {
  entries: { url: string; data: Data }[] = [];

  /** Address of a navigation whose page is not there yet. */
  private pendingUrl?: string;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof RoutesRecognized) this.pendingUrl = event.urlAfterRedirects;
      else if (event instanceof ActivationEnd && this.pendingUrl !== undefined) {
        const entry = { url: this.pendingUrl, data: event.snapshot.routeConfig?.data ?? event.snapshot.data };
        this.entries = entry.data['root'] ? [entry] : [...this.entries, entry];
        this.pendingUrl = undefined;
      }
    });
  }
}
