import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { RoutingService } from '../../core/routing/routing.service';

/** Stands in for the screens that this edition doesn't have yet. */
@Component({
  selector: 'app-not-yet-page',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex min-h-full items-center justify-center bg-surface p-8' },
  template: `
    <section class="flex max-w-md flex-col items-center gap-4 text-center">
      <h1 class="text-xl font-semibold">{{ 'global.not-yet.title' | translate }}</h1>
      <p>{{ 'global.not-yet.text' | translate }}</p>
      <button type="button" class="ui-btn ui-btn-primary w-auto" (click)="leave()">
        {{ 'global.not-yet.back' | translate }}
      </button>
    </section>
  `,
})
export class NotYetPageComponent {
  private readonly router = inject(Router);
  private readonly routing = inject(RoutingService);

  protected leave(): void {
    // A visit that starts here has nothing to go back to.
    const isFirst = !this.router.lastSuccessfulNavigation()?.previousNavigation;
    if (isFirst && !this.routing.isAux()) this.routing.goHome();
    else this.routing.back();
  }
}
