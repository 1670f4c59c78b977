import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { RoutingService } from '../../core/routing/routing.service';

/** The ways out of the checkout and the status page. Made within the page's injection context. */
export class TopUpWays {
  private readonly routingService = inject(RoutingService);
  private readonly wallet = inject(ActivatedRoute)
    .snapshot.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path))
    .slice(0, -1)
    .join('/');
  private hasLeft = false;

  /** Back past the choice of the amount. Where a link has opened that as a page, nothing of the app lies before it. */
  leave(): void {
    if (this.hasLeft) return;
    // A page may be out of reach, and the next tap asks for it again. Two steps back would be two too many.
    this.hasLeft = this.routingService.auxDepth >= 2;
    if (this.hasLeft) this.routingService.navigateBackAndForward(2);
    else this.routingService.navigate(`${this.wallet}/details`, { replaceUrl: true });
  }

  chooseAmount(): void {
    const page = `${this.wallet}/top-up`;
    if (this.routingService.isAux()) this.routingService.navigateModal(page, {}, { replaceUrl: true });
    else this.routingService.navigate(page, { replaceUrl: true });
  }
}
