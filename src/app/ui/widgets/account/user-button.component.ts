import { CdkMenuItem } from '@angular/cdk/menu';
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { ConfigService } from '../../../core/config/config.service';
import { edition } from '../../../core/config/edition';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { SubscribeService } from '../../../core/events/subscribe.service';
import { DataService } from '../../../core/http/data.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { LazyService } from '../../../core/routing/lazy.service';
import { NavParams } from '../../../core/routing/nav-params';
import { RoutingService } from '../../../core/routing/routing.service';
import { StorageService } from '../../../core/storage/storage.service';
import { pageGlobal } from '../../../model/page-global';
import { crmHomeTarget } from './crm-home-target';
import { DropdownPanelDirective } from '../controls/dropdown-panel.directive';
import { screenParts } from '../screen-parts';

/** Signs a visitor in; for a member, the way to the account and out of it. */
@Component({
  selector: 'app-user-button',
  imports: [CdkMenuItem, DropdownPanelDirective, screenParts],
  templateUrl: './user-button.component.html',
  host: { class: 'relative block' },
})
export class UserButtonComponent implements OnInit {
  isUserLoggedIn = false;
  firstNameInitials = '';
  lastNameInitials = '';
  showDropdown = false;
  showCrmHome = true;
  isQXH5 = false;
  isQxPh = false;

  protected readonly context = inject(AppContext);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly lazyService = inject(LazyService);
  private readonly memberContext = inject(MemberContext);
  private readonly platformService = inject(PlatformService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly routingService = inject(RoutingService);
  private readonly settingManager = inject(SettingManager);
  private readonly storageService = inject(StorageService);
  private readonly subscribeService = inject(SubscribeService);
  private readonly memberChanges = this.subscribeService.getObservable('member').pipe(takeUntilDestroyed());

  ngOnInit(): void {
    const brandId = Number(this.context.brandId);
    this.showCrmHome = this.settingManager.get('hideNavCrmHome', false) !== true;
    this.isQXH5 = !this.platformService.isAliApp() && !!brandId && brandId === edition.qxWebBrandId;
    this.isQxPh = !!brandId && brandId === edition.qxPhBrandId;
    this.memberChanges.subscribe(() => this.updateLoginState());
  }

  /** Phone apps and mini-programs have a home of their own: there the account is the member's profile. */
  protected get leadsToMembership(): boolean {
    return this.isMiniProgram || this.isInApp;
  }

  private get isMiniProgram(): boolean {
    return pageGlobal().miniapp?.module === 'miniapp';
  }

  private get isInApp(): boolean {
    return this.platformService.getChannel() === 'app';
  }

  loginClicked(): void {
    this.goLogin();
  }

  goLogin(): void {
    const { group, groupId, brandId } = this.context;
    this.routingService.navigateModal(group ? `auth/login/group/${groupId}` : `auth/login/brand/${brandId}`);
  }

  selectClicked(): void {
    this.showDropdown = !this.showDropdown;
  }

  dismissClicked(): void {
    this.showDropdown = false;
  }

  accountClicked(): void {
    this.showDropdown = false;
    const { brandId, groupId } = this.context;
    if (this.isMiniProgram) {
      if (groupId && brandId) this.routingService.navigate(`miniapp/crm/brand/${brandId}/membership`);
      return;
    }
    const target = crmHomeTarget(this.context, {
      ...this.settledStoreAndMode(),
      addressBrand: this.routingService.getNavParams(this.routingService.getCurrentRoute(), 'brand'),
      inApp: this.isInApp,
    });
    if (!target) return;
    void this.router.navigate([target.path], { queryParams: target.query, queryParamsHandling: 'merge' });
  }

  goProfile(): void {
    this.showDropdown = false;
    this.routingService.navigate(`/miniapp/account-info/brand/${this.context.brandId}`);
  }

  logoutClicked(): void {
    const losesCart =
      this.settingManager.get('mandatoryLogin', false) === true &&
      this.routingService.getCurrentRoute().includes('/order/');
    if (!losesCart) {
      this.logout();
      return;
    }
    const dialogService = this.lazyService.getService<DialogService>('DialogService') ?? this.dialogService;
    dialogService.showConfirm('ux.nav-bar.logout', 'ux.nav-bar.logout-message').subscribe((answer) => {
      if (answer === 'confirm') this.logout();
    });
  }

  getFirstString(text: string | null | undefined): string {
    return [...(text ?? '')][0] ?? '';
  }

  private updateLoginState(): void {
    const { member } = this.context;
    this.isUserLoggedIn = !!member && this.memberContext.isSignedIn() && !this.memberContext.isGuest();
    this.firstNameInitials = this.isUserLoggedIn ? this.getFirstString(member?.firstName) : '';
    this.lastNameInitials = this.isUserLoggedIn ? this.getFirstString(member?.lastName) : '';
  }

  /** A store or mode that the guest has still to confirm is not taken along. */
  private settledStoreAndMode(): { storeId?: number | string; mode?: string } {
    const page = new NavParams(this.routingService.getAuxInput(), this.route);
    const isSettled = (flag: string) => [undefined, null, true, 'true'].includes(page.get(flag));
    const { storeId, mode } = this.route.snapshot.params;
    return {
      storeId: isSettled('confirmedStore') ? (storeId ?? this.context.storeId) : undefined,
      mode: isSettled('confirmedMode') ? mode : undefined,
    };
  }

  /** The request needs the session that the clean-up before it forgets. */
  private logout(): void {
    const sid = this.configService.getSessionId();
    const page = this.routingService.getCurrentRoute();
    const isSDK = this.platformService.isSDK();
    if (isSDK) void this.storageService.setStorage('memberData', { logout: true });
    if (isSDK || this.platformService.getChannel() === 'app') this.memberContext.logout();
    this.dataService.getWithHeaders('/api/v1/store/logout.json', {}, true, sid ? { sid } : {}).subscribe({
      next: () => this.leave(sid, page),
      error: (error: unknown) => {
        // The server has already ended this session.
        if (error instanceof HttpErrorResponse && error.status === 401) this.leave(sid, page);
        else this.dialogService.showError(error);
      },
    });
  }

  private leave(endedSession: string | null, page: string): void {
    if (this.memberContext.isMember()) {
      // Somebody else has signed in meanwhile.
      if (this.configService.getSessionId() !== endedSession) return;
      this.memberContext.logout();
    }
    // Nobody who has gone on since, perhaps as the next guest, is led away from there.
    if (this.routingService.getCurrentRoute() === page) this.routingService.goHome(page);
  }
}
