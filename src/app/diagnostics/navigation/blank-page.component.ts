import { ChangeDetectionStrategy, Component } from '@angular/core';

/** A long page on which to try sticky boxes. */
@Component({
  selector: 'app-blank-page',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block bg-surface' },
  template: `
    <nav class="sticky top-0 z-1 h-10 bg-primary text-on-primary">NAV</nav>
    <header class="h-75 bg-sunken">header</header>
    <div class="mx-auto flex w-150">
      <div class="w-1/3"><div class="sticky top-5 h-62.5 bg-primary-100">widget</div></div>
      <main class="w-2/3">
        Main
        @for (number of numbers; track number) {
          <p>{{ number }}</p>
        }
      </main>
      <div class="w-1/3"><div class="sticky top-5 h-62.5 bg-primary-100">widget</div></div>
    </div>
    <footer class="h-75 bg-sunken">footer</footer>
  `,
})
export class BlankPageComponent {
  readonly numbers = [...Array(250).keys()];
}
