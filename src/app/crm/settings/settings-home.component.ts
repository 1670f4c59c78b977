import { Component, DestroyRef, type OnDestroy, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatSlideToggleModule } from '@angular/material/slide-toggle';
import { finalize } from 'rxjs';
import { DataService } from '../../core/http/data.service';
import { NativeAppListenerService } from '../../device/native/native-app-listener.service';
import { NotificationService } from '../../device/native/notification.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { BackButtonComponent } from '../shell/back-button.component';
import { BaseCrmPage } from '../shell/base-crm-page';
import { SubPages } from '../shell/sub-pages';
import { ARTICLES_URL, type InfoRecord, listsStore, withTrigger } from './info-records';

interface InfoEntry {
  name: string;
  trigger: string;
  type: 'article' | 'agreement';
}

const aboutUs: InfoEntry = { name: 'aboutUs', trigger: 'about-us', type: 'article' };
const infoEntries: InfoEntry[] = [
  aboutUs,
  { name: 'appAgreement', trigger: 'app', type: 'agreement' },
  { name: 'privacy', trigger: 'app-privacy', type: 'agreement' },
];

/** Notifications, language, what the brand says about itself, and signing out. */
@Component({
  selector: 'app-settings-home',
  imports: [BackButtonComponent, MatSlideToggleModule, screenParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './settings-home.component.html',
})
export default class SettingsHomeComponent extends BaseCrmPage implements OnInit, OnDestroy {
  protected readonly options: { hideContactUs: boolean } = {
    hideContactUs: this.settingManager.get('crm.hideContactUs', false),
    ...this.route.data['options'],
  };
  protected readonly languages = ((this.context.brand ?? this.context.court)?.languages ?? []) as string[];
  protected readonly version = this.findVersion();
  protected aboutUsContent: InfoEntry[] = [];
  protected toNotify = false;

  private articles: InfoRecord[] = [];
  private readonly agreements = this.coreContext.agreements;
  private readonly coreDataService = inject(DataService);
  private readonly notificationService = inject(NotificationService);
  private readonly appListener = inject(NativeAppListenerService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly subPages = new SubPages();
  private readonly appListenerId = this.appListener.setAppLinkListener(this);

  override ngOnInit(): void {
    super.ngOnInit();
    this.superloading(true);
    this.coreDataService
      .get<InfoRecord[] | null>(ARTICLES_URL, { brandId: this.context.brandId }, true)
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.superloading(false)),
      )
      .subscribe({
        next: (articles) => {
          this.articles = articles ?? [];
          this.aboutUsContent = infoEntries.filter((entry) => this.shouldDisplay(entry));
        },
        error: (error: unknown) => console.warn('No articles', error),
      });
    this.readPermission();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.appListener.unsubscribe(this.appListenerId);
  }

  /** The guest may be back from the system's settings. */
  onAappStateChange(): void {
    this.readPermission();
  }

  protected switchNotifications(): void {
    this.ask('crm.settings.change-permission', () => {
      void this.platformService.openSettingsPage().then(() => this.readPermission());
    });
  }

  protected goAboutUs(): void {
    const target = this.settingManager.get('crm.aboutUsRedirectTarget', '');
    if (target) this.platformService.openExternalLink(target);
    else this.goToInfo(aboutUs);
  }

  protected goToInfo({ type, trigger }: InfoEntry): void {
    const state = { item: this.getItem(type, trigger) };
    this.subPages.open(['info', type, trigger], { state, queryParams: { back: true } });
  }

  protected goContactUs(): void {
    const target = this.settingManager.get('crm.contactUsRedirectTarget', '');
    if (target) this.platformService.openExternalLink(target);
    else this.subPages.open(['contact-us'], { queryParamsHandling: 'merge' });
  }

  protected logoutClicked(): void {
    this.ask('crm.home.side-menu.msg.logout-confirm', () => {
      const routing = this.coreRoutingService;
      this.memberContextManager
        .nativeLogout()
        .catch(() => console.warn('The backend missed the sign-out of the phone'));
      this.logout();
      if (routing.isAux()) routing.navigateCloseAllModal();
      else routing.goHome(routing.getCurrentRoute());
    });
  }

  /** Pages need not name theirs. */
  private findVersion(): string {
    const version = this.platformService.getVersion();
    if (!version || version === 'unknown') return '';
    return this.configService.isPrd() ? version : `u${version}`;
  }

  private shouldDisplay({ type, trigger }: InfoEntry): boolean {
    return withTrigger(type === 'article' ? this.articles : this.agreements, trigger).length > 0;
  }

  private getItem(type: InfoEntry['type'], trigger: string): InfoRecord | undefined {
    if (type === 'article') return withTrigger(this.articles, trigger)[0];
    const storeId = this.navParams.get('storeId');
    return withTrigger(this.agreements, trigger).find((agreement) => listsStore(agreement, storeId));
  }

  private readPermission(): void {
    if (this.platformService.isNative())
      this.notificationService.hasPermission((granted) => (this.toNotify = granted));
  }

  private ask(question: string, confirmed: () => void): void {
    this.showConfirm(question, '').subscribe((answer) => answer === 'confirm' && confirmed());
  }
}
