import { ChangeDetectionStrategy, Component } from '@angular/core';
import { screenParts } from '../screen-parts';

/** Does nothing itself: its host listens to the click. */
@Component({
  selector: 'app-refresh-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button appIconButton="refresh" class="refresh-btn" size="22" label="ux.action.refresh"></button>
  `,
})
export class RefreshButtonComponent {}
