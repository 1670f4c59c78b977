import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';

/**
 * Lets a routed dialog answer once, until the guest comes back to it from a dialog on top. It stays in view while the browser steps
 * back, and a second answer would add twice and step back twice. Made as a field of the dialog.
 */
export class AnswerOnce {
  /** Ask this before changing the order. */
  isGiven = false;

  private readonly dialogService = inject(DialogService);

  constructor() {
    const routingService = inject(RoutingService);
    const ownId = routingService.getAuxProfile().id;
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationEnd && routingService.getAuxProfile().id === ownId)
          this.isGiven = false;
      });
  }

  /** As `submitAuxDialog`. An answer that the opener refuses with an error doesn't count. */
  give(result: unknown = {}, force = false): void {
    if (this.isGiven) return;
    this.isGiven = true;
    try {
      this.dialogService.submitAuxDialog(result, force);
    } catch (error) {
      this.isGiven = false;
      throw error;
    }
  }
}
