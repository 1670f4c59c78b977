import { DestroyRef, Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { fromEvent, merge } from 'rxjs';
import { DirectoryContext } from '../../../core/context/directory-context';
import { MemberContext } from '../../../core/context/member-context';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import { PlatformService } from '../../../core/platform/platform.service';
import { NavigationMenuService } from '../../../core/routing/navigation-menu.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { TabbarService } from '../../../core/routing/tabbar.service';
import { pageGlobal } from '../../../model/page-global';
import type { Tab } from '../../../ui/widgets/frame/tab-bar.component';
import { HomeQrCodeDisplayComponent } from '../member/home-qr-code-display.component';
import { sdkOrdering } from './sdk-ordering';

/** Base of a brand app's root page: which tabs there are, when they show and what a tap does. The brand adds the template. */
@Directive()
export abstract class BaseTabBarPage {
  protected readonly router = inject(Router);
  protected readonly route = inject(ActivatedRoute);
  protected readonly memberContextManager = inject(MemberContextManager);
  protected readonly tabbarService = inject(TabbarService);
  protected readonly navigationMenuService = inject(NavigationMenuService);
  protected readonly platformService = inject(PlatformService);
  protected readonly routingService = inject(RoutingService);
  protected readonly bottomSheet = inject(MatBottomSheet);
  protected readonly memberContext = inject(MemberContext);
  protected readonly directoryContext = inject(DirectoryContext);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);

  readonly context = pageGlobal().context;
  readonly brand = this.context?.brand;
  /** Chosen once, as for a guest: the bar doesn't change under the thumb of somebody who signs in. */
  readonly tabs: Tab[] = this.navigationMenuService
    .getTabbarItems('app')
    .filter((tab) => this.navigationMenuService.shouldDisplay(tab));
  displayNavbar = true;
  keyboardOpened = false;
  currentUrl = '';
  menuPath = 'side/menu';

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      this.displayNavbar = this.navigationMenuService.isRoot(event.url, this.platformService.getChannel());
      this.currentUrl = event.url;
    });
    if (this.platformService.isNative()) this.listenKeyboardEvent();
  }

  isLoggedIn(): boolean {
    return this.memberContext.isMember();
  }

  /** How deep the page lies: 1 for the tabs' own pages. */
  getAnimationLevel(): number {
    return this.displayNavbar ? 1 : this.currentUrl.split('/').length;
  }

  onTabClicked(tab: Tab): void {
    const url = this.navigationMenuService.getUrl(tab);
    if (url === '#sideMenu')
      this.routingService.navigateModal(this.menuPath, {}, { queryParams: this.route.snapshot.queryParams });
    else if (url === '#scanQR') this.showMemberCode(tab);
    else if (url && !this.opensInSdkBrowser(url))
      this.routingService.navigateByUrl(url, location.href, { back: tab.back, state: tab.state });
  }

  listenKeyboardEvent(): void {
    merge(fromEvent(window, 'keyboardDidShow'), fromEvent(window, 'keyboardDidHide'))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(({ type }) => (this.keyboardOpened = type === 'keyboardDidShow'));
  }

  private showMemberCode(tab: Tab): void {
    if (this.navigationMenuService.isRequireLogin(tab, this.isLoggedIn())) this.routingService.goLogin();
    else
      this.bottomSheet.open(HomeQrCodeDisplayComponent, {
        ariaLabel: this.translate.instant('crm.home-page.member-card'),
      });
  }

  private opensInSdkBrowser(url: string): boolean {
    const brandId = this.context?.brandId;
    if (brandId && url.includes(`app/directory/brand/${brandId}`))
      return this.routingService.canOpenSdkBrowser({ toBrandDirectory: true });
    const { state } = this.directoryContext;
    return (
      url.includes(`app/ordering/brand/${brandId}`) &&
      this.routingService.canOpenSdkBrowser(sdkOrdering(state, { addDirectoryState: JSON.stringify(state) }))
    );
  }
}
