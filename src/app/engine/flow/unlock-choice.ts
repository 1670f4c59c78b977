import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { isAux } from '../../core/routing/url-params';

/** A guest is choosing what the order has unlocked. Until they are done, no other calculation offers it anew. */
@Injectable({ providedIn: 'root' })
export class UnlockChoice {
  isOpen = false;

  constructor() {
    // Back closes a dialog without an answer.
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd && !isAux(event.urlAfterRedirects)) this.isOpen = false;
    });
  }
}
