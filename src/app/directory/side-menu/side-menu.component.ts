import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { isWebLink } from '../../core/platform/outside-links';
import type { MenuItem } from '../../core/routing/menu-item';
import { NavigationMenuService } from '../../core/routing/navigation-menu.service';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { RoutingService } from '../../core/routing/routing.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { SideMenuEntriesComponent } from './side-menu-entries.component';

const NEWS = /^modal:crm\/brand\/[^/]*\/news$/;

/** The way home and the entries of the side menu. The hotel group's menu is the same under its own name. */
@Component({
  selector: 'app-side-menu, app-vallesca-menu',
  imports: [SideMenuEntriesComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page' },
  template: `
    @let name = context.court ?? context.brand ?? context.group | i18n: context.userLang;
    <header class="flex min-h-14 flex-none items-center border-b border-current/25 pr-14 pl-5">
      <button
        type="button"
        class="min-h-11 text-start text-lg font-semibold"
        [attr.aria-label]="name + ': ' + ('directory.components.side-menu.home' | translate)"
        (click)="homeClicked()"
      >
        {{ name }}
      </button>
    </header>
    <app-side-menu-entries class="flex-1" (picked)="menuItemClicked($event)" />
  `,
})
export class SideMenuComponent {
  protected readonly context = inject(AppContext);
  private readonly memberContext = inject(MemberContext);
  private readonly menus = inject(NavigationMenuService);
  private readonly routingService = inject(RoutingService);
  private readonly routeGuardService = inject(RouteGuardService);
  private readonly dialogService = inject(DialogService);

  /** With the store and mode that the opener put into the query; they go when the menu closes. */
  private readonly url = this.routingService.getPrimaryPath();
  private readonly isOnHomePage = !!this.routingService.getAuxInput()?.['homePage'];
  private readonly withoutStore = inject(SettingManager).get('sideMenuBackHomeWithoutStoreID', false);
  private isClosing = false;

  protected homeClicked(): void {
    const home = this.routeGuardService.getHome();
    this.close(() => {
      if (this.isOnHomePage) return;
      if (home) this.routingService.navigate(home);
      else this.goHome();
    });
  }

  protected menuItemClicked(item: MenuItem): void {
    const { routingService } = this;
    if (this.menus.isRequireLogin(item, this.memberContext.isMember()))
      return this.close(() => routingService.goLogin());
    const target = this.menus.getUrl(item);
    if (target === '#logout') return this.close(() => this.logoutClicked());
    if (NEWS.test(target)) return this.close(() => this.openNews());
    // At once: browsers open windows only right after a tap.
    if (isWebLink(target) && !this.isClosing) routingService.navigateByUrl(target);
    if (!target || isWebLink(target)) return this.close();
    const params = { back: item.back, state: item.state, cancel: null };
    this.close(() => routingService.navigateByUrl(target, this.url, params, this.withoutStore));
  }

  private close(actionAfterClosed?: () => void): void {
    if (this.isClosing) return;
    this.isClosing = true;
    // What it lies over, such as the member's home, stays for the way back.
    this.routingService.navigateCloseModal({ actionAfterClosed });
  }

  private openNews(): void {
    const { brandId, groupId } = this.context;
    const path = brandId ? `crm/brand/${brandId}/news` : `crm/group/${groupId}/news`;
    this.routingService.navigateModal(path, {}, { queryParams: { back: true } });
  }

  private logoutClicked(): void {
    this.dialogService.showConfirm('crm.home.side-menu.msg.logout-confirm', '').subscribe((answer) => {
      if (answer !== 'confirm') return;
      this.memberContext.logout();
      this.goHome();
    });
  }

  private goHome(): void {
    this.routingService.goHome(this.url, this.withoutStore);
  }
}
