import { Component, inject, input } from '@angular/core';
import { RoutingService } from '../../core/routing/routing.service';
import { BackButtonComponent } from '../shell/back-button.component';

/** The top of a wallet page; its content is the title. The brand's own bar shows none, and would offer the cart beside a payment. */
@Component({
  selector: 'app-wallet-bar',
  imports: [BackButtonComponent],
  host: { class: 'contents' },
  template: `
    <header class="ui-top-bar" [class.pl-4]="!back()">
      @if (back()) {
        <app-back-button (backButtonClick)="routingService.back()" />
      }
      <h1><ng-content /></h1>
    </header>
  `,
})
export class WalletBarComponent {
  readonly back = input(false);

  protected readonly routingService = inject(RoutingService);
}
