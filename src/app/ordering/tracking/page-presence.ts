import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';

/** A page that is kept for the way back is not destroyed when the guest leaves it. The page provides this to hear of it. */
@Injectable()
export class PagePresence {
  isInView = true;
  readonly left = new Subject<void>();
  readonly returned = new Subject<void>();

  constructor() {
    const [router, route] = [inject(Router), inject(ActivatedRoute)];
    const holdsPage = (each: ActivatedRoute): boolean => each === route || each.children.some(holdsPage);
    router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationEnd) || holdsPage(router.routerState.root) === this.isInView) return;
      this.isInView = !this.isInView;
      (this.isInView ? this.returned : this.left).next();
    });
  }
}
