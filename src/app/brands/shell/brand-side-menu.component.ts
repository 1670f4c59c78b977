import {
  ChangeDetectionStrategy,
  Component,
  EnvironmentInjector,
  inject,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { isWebLink } from '../../core/platform/outside-links';
import type { MenuItem } from '../../core/routing/menu-item';
import { NavigationMenuService } from '../../core/routing/navigation-menu.service';
import { SideMenuEntriesComponent } from '../../directory/side-menu/side-menu-entries.component';
import { pageGlobal } from '../../model/page-global';
import { BaseView } from '../../ui/bases/base-view';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';
import { injectBrandShell } from './brand-shell';
import { versionText } from './version-text';

/** The side menu of every brand app. It is gone by the time an entry acts. */
@Component({
  selector: 'app-side-menu',
  imports: [ImgComponent, SideMenuEntriesComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page pt-14' },
  template: `
    @if (look.logo === 'context') {
      <div class="mx-auto w-32 flex-none">
        <app-img
          imgName="logo"
          constrain="contain"
          [content]="context.court ?? context.brand"
          [ratio]="4 / 3"
          [pw]="200"
        />
      </div>
    } @else if (look.logo) {
      <img class="mx-auto size-20 flex-none object-contain" alt="" [src]="look.logo" />
    }
    <app-side-menu-entries
      class="flex-1 [&>nav]:grid [&>nav]:content-center-safe"
      [titlesOnly]="!!look.titlesOnly"
      (picked)="menuItemClicked($event)"
    />
    @if (versionNumber()) {
      <p class="flex-none p-4 text-center text-xs">ver {{ versionNumber() }}</p>
    }
  `,
})
export class BrandSideMenuComponent extends BaseView {
  protected readonly look = injectBrandShell().sideMenu ?? {};
  protected readonly versionNumber = signal('');

  private readonly memberContext = inject(MemberContext);
  private readonly menus = inject(NavigationMenuService);
  private readonly lasting = inject(EnvironmentInjector);
  private isClosing = false;

  constructor() {
    super();
    if (this.look.version) this.getVersion();
  }

  protected menuItemClicked(item: MenuItem): void {
    if (item.children?.length || this.isClosing) return;
    this.isClosing = true;
    const close = (actionAfterClosed?: () => void) =>
      this.routingService.navigateCloseAllModal({ actionAfterClosed });
    if (this.menus.isRequireLogin(item, this.hasLogined())) return close(() => this.routingService.goLogin());
    const url = this.menus.getUrl(item);
    // At once: browsers open windows only right after a tap.
    if (isWebLink(url)) this.routingService.navigateByUrl(url);
    close(url && !isWebLink(url) ? () => this.open(url, item) : undefined);
  }

  private open(url: string, { back, state }: MenuItem): void {
    if (url === '#logout') return this.logoutClicked();
    if (this.opensInSdkBrowser(url) || runInInjectionContext(this.lasting, () => this.look.openEntry?.(url)))
      return;
    // Named even when empty: that takes an earlier page's values out of the query.
    this.routingService.navigateByUrl(url, location.href, { back, state });
  }

  private opensInSdkBrowser(url: string): boolean {
    const { brandId, defaultStoreId, defaultStoreMode } = pageGlobal().context ?? {};
    if (this.look.hostEntry !== 'ordering')
      return (
        url === `/app/directory/brand/${brandId}` &&
        this.routingService.canOpenSdkBrowser({ toBrandDirectory: true })
      );
    return (
      url.includes(`app/ordering/brand/${brandId}`) &&
      this.routingService.canOpenSdkBrowser({
        storeId: defaultStoreId,
        mode: defaultStoreMode,
        brandId,
        appendUrl: 'confirmedMode=false&confirmedStore=false',
      })
    );
  }

  private hasLogined(): boolean {
    return this.memberContext.isSignedIn() && !this.memberContext.isGuest();
  }

  private logoutClicked(): void {
    this.dialogService.showConfirm('crm.home.side-menu.msg.logout-confirm', '').subscribe((answer) => {
      if (answer !== 'confirm') return;
      this.memberContext.logout();
      this.routingService.navigate(`app/home/brand/${this.context.brandId}`);
    });
  }

  private getVersion(): void {
    const { version } = pageGlobal();
    if (!version) return;
    this.versionNumber.set(versionText(version));
    if (!this.platformService.isNative()) return;
    this.platformService.getAppInfo().then(
      (app) => app.version && this.versionNumber.set(app.version),
      (error: unknown) => console.warn('The shell names no version', error),
    );
  }
}
