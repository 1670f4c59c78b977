import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../pictures/icon.component';

/** Does nothing itself: its host listens to the click. */
@Component({
  selector: 'app-refresh-button',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="refresh-btn icon-button" [attr.aria-label]="'ux.action.refresh' | translate">
      <app-icon source="mat" name="refresh" [size]="22" />
    </button>
  `,
})
export class RefreshButtonComponent {}
