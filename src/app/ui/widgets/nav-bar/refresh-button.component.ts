import { ChangeDetectionStrategy, Component } from '@angular/core';
import { screenParts } from '../screen-parts';

/** Does nothing itself: its host listens to the click. */
@Component({
  selector: 'app-refresh-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="refresh-btn icon-button" [attr.aria-label]="'ux.action.refresh' | translate">
      <app-icon source="mat" name="refresh" [size]="22" />
    </button>
  `,
})
export class RefreshButtonComponent {}
