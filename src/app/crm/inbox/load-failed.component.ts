/*
 * Draws a failed state with a retry button and passes each click on through `retried`. It loads
 * nothing by itself.
 */
import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { StateComponent } from '../../ui/widgets/status/state.component';

/** In the place of a list or a text that did not come. */
@Component({
  selector: 'app-load-failed',
  imports: [StateComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-state kind="error" [title]="'crm.inbox.inbox-page.load-failed' | translate">
      <button type="button" class="ui-btn ui-btn-secondary" (click)="retried.emit()">
        {{ 'buttons.retry' | translate }}
      </button>
    </app-state>
  `,
})
export class LoadFailedComponent {
  /**
   * Carries no value, so the parent has to know which request to repeat.
   */
  readonly retried = output();
}
