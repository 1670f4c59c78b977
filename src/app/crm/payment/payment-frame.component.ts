import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberContext } from '../../core/context/member-context';
import { RoutingService } from '../../core/routing/routing.service';
import { BackButtonComponent } from '../shell/back-button.component';
import { MemberDetailsComponent } from './member-details.component';

/** Stands around the controls of a page that takes the fee of a membership. */
@Component({
  selector: 'app-payment-frame',
  imports: [BackButtonComponent, MemberDetailsComponent, TranslatePipe],
  host: { class: 'ui-page bg-surface' },
  template: `
    <header class="ui-top-bar">
      <app-back-button (backButtonClick)="routingService.back()" />
      <h1>{{ action() | translate }}</h1>
    </header>
    <div class="ui-body px-4">
      <div class="mx-auto max-w-100 py-6">
        <h2 class="text-xl font-semibold">{{ action() | translate }}</h2>
        @if (showsMember()) {
          <p class="mt-1 mb-4 text-sm text-ink-soft">{{ 'crm.payment.confirm-details' | translate }}</p>
          <app-member-details [member]="context.member" [membership]="context.membership" />
        }
        <ng-content />
      </div>
    </div>
  `,
})
export class PaymentFrameComponent {
  readonly showsMember = input(true);

  protected readonly context = inject(MemberContext);
  protected readonly routingService = inject(RoutingService);

  /** The text key of what paying does. */
  action(): string {
    const { membership } = this.context;
    return !membership || membership.status === 'pending'
      ? 'crm.payment.activate-membership'
      : 'crm.payment.renew-membership';
  }
}
