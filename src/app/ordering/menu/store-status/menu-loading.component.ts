import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';

/** Fills the page while the menu is loading, and offers to try again when that takes too long. */
@Component({
  selector: 'app-menu-loading',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class MenuLoadingComponent {
  /** Seconds until the guest can load again. */
  readonly timeout = input(30);
  readonly loading = input(false, { transform: booleanAttribute });
  readonly reload = output<object>();
}
