import { Component, booleanAttribute, input } from '@angular/core';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';

/** The top of a member's page; its content is the title. */
@Component({
  selector: 'app-title-bar',
  imports: [AppNavBarComponent],
  host: { class: 'contents' },
  template: `
    <app-nav-bar [back]="back()" [menu]="menu()" [noService]="!cart()" [logo]="cart()">
      <h1 left class="truncate px-2 text-lg font-semibold"><ng-content /></h1>
    </app-nav-bar>
  `,
})
export class TitleBarComponent {
  readonly back = input(false);
  readonly menu = input(false);
  /** The page leads to ordering: with the brand's logo too. */
  readonly cart = input(false, { transform: booleanAttribute });
}
