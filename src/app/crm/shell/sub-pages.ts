import { inject } from '@angular/core';
import { ActivatedRoute, type NavigationExtras, Router } from '@angular/router';
import { RoutingService } from '../../core/routing/routing.service';

/** Opens the pages below the one that makes it, wherever that is mounted. */
export class SubPages {
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly routingService = inject(RoutingService);

  open(segments: string[], extras: NavigationExtras = {}): void {
    if (!this.routingService.isAux()) {
      void this.router.navigate(segments, { ...extras, relativeTo: this.route });
      return;
    }
    // The router alone would not count the modal, and "close" would then close one page only.
    const own = this.route.snapshot.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
    this.routingService.navigateModal([...own, ...segments].join('/'), {}, { ...extras });
  }
}
