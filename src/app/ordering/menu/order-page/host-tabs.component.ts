import { Component, inject, signal } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { PlatformService } from '../../../core/platform/platform.service';
import { NavigationMenuService } from '../../../core/routing/navigation-menu.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { type Tab, TabBarComponent } from '../../../ui/widgets/frame/tab-bar.component';

/** The tabs of the app that has opened the menu in a container of its own. */
@Component({
  selector: 'app-host-tabs',
  imports: [TabBarComponent],
  host: {
    '(window:keyboardDidShow)': 'keyboardOpened.set(true)',
    '(window:keyboardDidHide)': 'keyboardOpened.set(false)',
  },
  template: `
    @if (!keyboardOpened()) {
      <app-tab-bar
        class="tab"
        enableClickAnimation
        [tabs]="tabs"
        [isIos]="isIos"
        (tabSelected)="onTabClicked($event)"
      />
    }
  `,
})
export class HostTabsComponent {
  private readonly navigationMenuService = inject(NavigationMenuService);
  private readonly routingService = inject(RoutingService);
  private readonly platformService = inject(PlatformService);
  private readonly context = inject(AppContext);

  protected readonly keyboardOpened = signal(false);
  protected readonly tabs: Tab[] = this.navigationMenuService
    .getTabbarItems('app')
    .filter((tab) => this.navigationMenuService.shouldDisplay(tab, this.context.isSignedIn()));
  protected readonly isIos =
    this.platformService.isNative() && this.platformService.getNativePlatform() === 'ios';

  /** Only the stores are shown here; every other page is the app's own. */
  onTabClicked(tab: Tab): void {
    if (tab.match !== 'stores') {
      void this.routingService.finish();
      return;
    }
    const url = this.navigationMenuService.getUrl(tab);
    this.routingService.navigateByUrl(url, location.href, { back: tab.back, state: tab.state });
  }
}
