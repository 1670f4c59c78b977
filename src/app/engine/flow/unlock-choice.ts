import { Injectable, inject } from '@angular/core';
import { NavigationEnd, NavigationError, Router } from '@angular/router';
import { isAux } from '../../core/routing/url-params';

/** A guest is choosing what the order has unlocked. Until they are done, no other calculation offers it anew. */
@Injectable({ providedIn: 'root' })
export class UnlockChoice {
  isOpen = false;

  constructor() {
    const router = inject(Router);
    // Back closes a dialog without an answer, and one whose code is out of reach never opens.
    router.events.subscribe((event) => {
      const hasEnded = event instanceof NavigationEnd || event instanceof NavigationError;
      if (hasEnded && !isAux(router.url)) this.isOpen = false;
    });
  }
}
