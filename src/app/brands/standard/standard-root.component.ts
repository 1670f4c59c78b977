import { Component, EnvironmentInjector, type OnInit, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { provideAppDialogs } from '../../core/dialog/app-dialogs';
import { DialogService } from '../../core/dialog/dialog.service';
import { BaseTabBarPage } from '../../crm/home/app/base-tab-bar-page';
import { TabBarComponent } from '../../ui/widgets/tab-bar.component';

/** Frame of the app's pages, with the tab bar. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet, TabBarComponent],
  host: { class: 'ui-page' },
  template: `
    <div class="ui-body"><router-outlet /></div>
    @if (displayNavbar && !keyboardOpened) {
      <app-tab-bar
        class="flex-none"
        enableClickAnimation
        [tabs]="tabs"
        (tabSelected)="onTabClicked($event)"
      />
    }
  `,
})
export class StandardRootComponent extends BaseTabBarPage implements OnInit {
  constructor() {
    super();
    provideAppDialogs(inject(DialogService), inject(EnvironmentInjector));
  }

  ngOnInit(): void {
    this.memberContextManager.checkDeviceLogin();
  }
}
