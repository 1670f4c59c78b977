import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Stands in the place of a gateway's fields or button that could not be loaded. */
@Component({
  selector: 'app-gateway-trouble',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'mb-4 flex items-center gap-3 rounded-md bg-bad-tint px-3 py-2' },
  template: `
    <p class="flex-1 text-sm text-bad" role="alert">{{ 'pay.gateway-unavailable' | translate }}</p>
    <button type="button" class="ui-btn ui-btn-secondary ui-btn-small flex-none" (click)="retry.emit()">
      {{ 'buttons.retry' | translate }}
    </button>
  `,
})
export class GatewayTroubleComponent {
  readonly retry = output();
}
