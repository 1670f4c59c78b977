import { Component, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timeout } from 'rxjs';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { FooterComponent } from '../../../ui/widgets/footer/footer.component';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { BaseHomePage } from './base-home-page';
import { SplashComponent } from './splash/splash.component';
import { ErrorDisplayComponent } from './widgets/error-display.component';
import { HomeHeaderComponent } from './widgets/home-header.component';

const LONGEST_WAIT = 5000;

/** A food court's front door: its button leads to the stalls. */
@Component({
  selector: 'app-court-page',
  imports: [
    AppContainerLayoutComponent,
    AppNavBarComponent,
    ErrorDisplayComponent,
    FooterComponent,
    HomeHeaderComponent,
    LocaleStringPipe,
    SplashComponent,
  ],
  templateUrl: './court-page.component.html',
})
export class CourtPageComponent extends BaseHomePage implements OnInit {
  readonly courtRequireMode = this.settingManager.get('courtRequireMode', false);
  readonly courtDineinRequireSpot = this.settingManager.get('courtDineinRequireSpot', false);
  readonly simpleLayout = !this.hasFeaturedItems();
  /** The request has ended, well or not. */
  ready = false;
  failed = false;

  constructor() {
    super();
    const { language, languages, userLang } = this.context;
    if (language && !languages?.includes(userLang)) this.setLang(language);
    this.withOrdering();
    this.withDirectory(() => this.preloadCourtData());
  }

  /** The address lacks what the court's codes carry, and the guest doesn't come back from a stall. */
  get showErrorPage(): boolean {
    const { menu } = this.directoryContext;
    const lacks = (name: 'mode' | 'spot') => !(this.navParams.get(name) || menu[name]);
    return (this.courtRequireMode && lacks('mode')) || (this.courtDineinRequireSpot && lacks('spot'));
  }

  ngOnInit(): void {
    const icons = Object.entries(this.getDeviceConfig('paymentIcons') ?? {});
    this.payments = icons.filter(([, isShown]) => Number(isShown) === 1).map(([method]) => method);
    this.onReturn();
  }

  protected override onReturn(): void {
    if (!this.showErrorPage)
      this.directoryContext.restoreFromStorage(this.navParams.get('mode'), this.navParams.get('spot'));
  }

  preloadCourtData(): void {
    this.homeService.directoryService
      ?.getCourtMenu()
      .pipe(timeout(LONGEST_WAIT), takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (court) => {
          this.context.setOnPage({ court });
          this.ready = true;
        },
        error: () => {
          this.ready = true;
          this.failed = true;
        },
      });
  }

  setLang(language: string): void {
    this.t.use(language);
    this.t.setFallbackLang(language);
    this.homeService.setLocale(language);
    this.context.userLang = language;
  }
}
