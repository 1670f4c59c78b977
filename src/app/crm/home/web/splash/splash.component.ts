import { NgTemplateOutlet } from '@angular/common';
import { Component, OnChanges, OnDestroy, OnInit, SimpleChanges, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { AppContext } from '../../../../core/context/app-context';
import { MemberContext } from '../../../../core/context/member-context';
import { sharedLoginPath } from '../../../../core/routing/login-path';
import type { OpeningHoursRecord } from '../../../../model/store/opening-hours';
import type { Menu } from '../../../../model/store/store';
import { LocaleStringPipe } from '../../../../ui/formatters/locale-string.pipe';
import type { AdRecord } from '../../../../ui/services/ad-rules';
import { BannerCarouselComponent } from '../../../../ui/widgets/lists/banner-carousel.component';
import { ImgComponent } from '../../../../ui/widgets/pictures/img.component';
import { BaseHomeComponent, Id } from '../base-home-component';
import { HoursLine, getOpeningHoursDescription } from '../opening-hours-texts';
import { followWideScreen, plainLogo, themedLogo, welcomePicture } from '../splash-pictures';
import { OrderBlockComponent } from './order-block.component';
import { DetailKey, Place, SplashDetailsComponent } from './splash-details.component';

const BEFORE_HOURS = 500;
const DETAILS = {
  storeNarrow: ['lineBreak', 'phone'],
  storeWide: ['storeFront', 'phone'],
  court: ['storeFront'],
} satisfies Record<string, DetailKey[]>;

/** The top of a home page: banners, the store or food court, a welcome, and the button that starts ordering. */
@Component({
  selector: 'app-splash',
  imports: [
    BannerCarouselComponent,
    ImgComponent,
    LocaleStringPipe,
    NgTemplateOutlet,
    OrderBlockComponent,
    SplashDetailsComponent,
    TranslatePipe,
  ],
  templateUrl: './splash.component.html',
  styles: `
    /* On a small laptop the picture alone would fill the window. */
    @media (min-width: 840px) and (max-height: 679.98px) {
      .beside {
        display: grid;
        grid-template-columns: 11fr 9fr;
      }
      .beside > * {
        place-self: stretch;
        align-content: center;
      }
      .beside .footer-new {
        grid-template-columns: none;
      }
    }
  `,
  host: { class: 'block' },
})
export class SplashComponent extends BaseHomeComponent implements OnInit, OnChanges, OnDestroy {
  readonly storeMode = input(false);
  readonly courtMode = input(false);
  readonly storeId = input<Id | null>();
  readonly mode = input<string | null>();
  readonly ready = input(true);
  /** The page has failed to load. */
  readonly session = input<boolean>();
  readonly isSignedIn = input<boolean>();
  readonly banners = input<AdRecord[]>([]);
  readonly bannersLoaded = input(true);
  readonly egiftStore = input<{ id: Id }[]>();
  readonly menu = input<Menu | null>();
  readonly triggerOrderNow = input<boolean>();
  readonly changeScrollLogo = input(false);

  protected readonly isDesktop = followWideScreen();
  protected openingHoursDesc: HoursLine[] = [];
  protected hoursKnown = false;

  private readonly memberContext = inject(MemberContext);
  private readonly brandId = this.navParams.get('brandId');
  private ownStore?: NonNullable<AppContext['store']>;
  private hoursTimer?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    const loaded = this.homeService.orderContext?.store;
    if (loaded && String(loaded.id) === String(this.targetStoreId())) this.context.store = loaded;
    this.describeHours();
    this.hoursKnown = this.courtMode();
  }

  ngOnChanges({ menu, triggerOrderNow }: SimpleChanges): void {
    if (menu && this.menu()) {
      this.describeHours();
      clearTimeout(this.hoursTimer);
      this.hoursTimer = setTimeout(() => (this.hoursKnown = true), BEFORE_HOURS);
    }
    if (triggerOrderNow && this.triggerOrderNow()) this.orderClicked();
  }

  ngOnDestroy(): void {
    clearTimeout(this.hoursTimer);
  }

  /** The context may hold another store that the guest has been to, before this page or since. */
  protected get place(): (Place & { openings?: OpeningHoursRecord }) | undefined {
    const { store, court } = this.context;
    if (this.courtMode()) return court;
    if (this.storeMode() && store && String(store.id) === String(this.targetStoreId())) this.ownStore = store;
    return this.ownStore;
  }

  /** The page stays when its address comes to name another table, or none. */
  protected get spot(): string | undefined {
    return this.navParams.get('spot');
  }

  protected get layout(): 'store' | 'court' | 'brand' {
    if (this.courtMode()) return 'court';
    return this.place ? 'store' : 'brand';
  }

  protected get isShowContentDetails(): boolean {
    return !!this.place && !(this.courtMode() && this.isDesktop());
  }

  protected get detailKeys(): DetailKey[] {
    if (this.courtMode()) return DETAILS.court;
    return this.isDesktop() ? DETAILS.storeWide : DETAILS.storeNarrow;
  }

  protected get logoUrl(): string | undefined {
    return this.courtMode()
      ? plainLogo(this.place)
      : themedLogo(this.place) || themedLogo(this.context.brand);
  }

  protected get courtBackground(): string | null {
    const picture = this.courtMode() && !this.isDesktop() && welcomePicture(this.place);
    return picture ? `url(${JSON.stringify(picture)})` : null;
  }

  protected get bodyClasses(): string {
    if (!this.courtMode()) return 'store-mode-body no-bg';
    return `court-mode-body ${this.courtBackground ? 'bg-white/85 backdrop-blur-sm' : ''}`;
  }

  protected get firstName(): string {
    const { member } = this.context;
    return member?.firstName || member?.name || '';
  }

  canLogin(): boolean {
    return this.memberContext.canLogin(this.mode());
  }

  orderClicked(): void {
    if (!this.ready()) return;
    if (this.session()) return location.reload();

    let storeId = this.targetStoreId();
    let mode = this.mode();
    const giftStore = this.egiftStore()?.[0];
    if (giftStore && [storeId, this.storeId()].some((id) => String(id) === String(giftStore.id))) {
      // Gifts have a button of their own.
      storeId = this.dummyDefaultStoreId;
      mode = 'delivery';
      this.directoryContext.changeState({ mode });
    }
    const { brandId, spot } = this;
    const key = this.navParams.get('key');
    const storeMode = this.storeMode();
    const homeOf = storeMode ? storeId : null;
    const place = { storeMode, courtMode: this.courtMode(), storeId, brandId, homeOf };
    const start = () => this.routingService.orderNowHandle({ ...place, mode, key, spot });
    if (!this.remindsOfLogin()) return start();
    const callback = (answer?: { continueAsGuest?: boolean }) => answer?.continueAsGuest && start();
    this.routingService.navigateModal(
      sharedLoginPath(this.context),
      { guestLogin: true, callback },
      { queryParams: { disableClose: true } },
    );
  }

  private remindsOfLogin(): boolean {
    const isUndecided = !this.isLoggedIn() && !this.memberContext.continueAsGuest;
    return this.settingManager.get('loginReminderBeforeOrder', false) && isUndecided && this.canLogin();
  }

  private targetStoreId(): Id | null | undefined {
    return this.navParams.get('storeId') || this.storeId();
  }

  private describeHours(): void {
    const settings = this.menu()?.settings as { clockTimeDisplay?: string } | undefined;
    const twelveHours = settings?.clockTimeDisplay === '12-hour';
    this.openingHoursDesc = getOpeningHoursDescription(this.place?.openings, twelveHours);
  }
}
