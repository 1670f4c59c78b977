import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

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
      <button
        type="button"
        class="bg-primary text-on-primary min-h-11 rounded-full px-6 font-medium"
        (click)="location.back()"
      >
        {{ 'global.not-yet.back' | translate }}
      </button>
    </section>
  `,
})
export class NotYetPageComponent {
  protected readonly location = inject(Location);
}
