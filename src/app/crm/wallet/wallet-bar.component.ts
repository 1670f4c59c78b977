import { Component, input } from '@angular/core';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';

/** The top of a wallet page; its content is the title. It offers no cart beside a payment. */
@Component({
  selector: 'app-wallet-bar',
  imports: [AppNavBarComponent],
  host: { class: 'contents' },
  template: `
    <app-nav-bar [back]="back()" noService [logo]="false">
      <h1 left class="truncate px-2 text-lg font-semibold"><ng-content /></h1>
    </app-nav-bar>
  `,
})
export class WalletBarComponent {
  readonly back = input(false);
}
