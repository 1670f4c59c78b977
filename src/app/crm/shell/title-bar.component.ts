import { Component, input } from '@angular/core';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';

/** The top of a member's page, without a cart; its content is the title. */
@Component({
  selector: 'app-title-bar',
  imports: [AppNavBarComponent],
  host: { class: 'contents' },
  template: `
    <app-nav-bar [back]="back()" [menu]="menu()" noService [logo]="false">
      <h1 left class="truncate px-2 text-lg font-semibold"><ng-content /></h1>
    </app-nav-bar>
  `,
})
export class TitleBarComponent {
  readonly back = input(false);
  readonly menu = input(false);
}
