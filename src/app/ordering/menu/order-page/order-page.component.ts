import {
  Component,
  ElementRef,
  NgZone,
  type OnDestroy,
  type OnInit,
  afterNextRender,
  inject,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Params } from '@angular/router';
import { type Observable, fromEvent, skip } from 'rxjs';
import type { ScreenClass } from '../../../core/platform/platform.service';
import type { Category } from '../../../model/items/category';
import type { Member } from '../../../model/member/member';
import type { CategoryGroup } from '../../../model/store/store';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { FooterDirectoryComponent } from '../../../ui/widgets/footer/footer-directory.component';
import { CartComponent } from '../../cart/cart.component';
import { ItemGridComponent, type LockedTap } from '../item-grid/item-grid.component';
import { CategoryGridSelectComponent } from '../selectors/category-grid-select.component';
import { CategorySelectComponent } from '../selectors/category-select.component';
import { CategorySideSelectComponent } from '../selectors/category-side-select.component';
import { OrderStoreInfoComponent } from '../store-info/order-store-info.component';
import { StoreInfoComponent } from '../store-info/store-info.component';
import { HeaderNoticeComponent } from '../store-status/header-notice.component';
import { MenuLoadingComponent } from '../store-status/menu-loading.component';
import { NoServiceComponent } from '../store-status/no-service.component';
import { OrderToolbarComponent } from '../../../directory/mode-selector/order-toolbar.component';
import { EarlierChoice } from './earlier-choice';
import { HostTabsComponent } from './host-tabs.component';
import { MenuVisit } from './menu-visit';

/** A tapped category scrolls the menu, and the scrolling menu moves the tabs: for this long they don't answer each other. */
const AFTER_JUMP = 500;
const AFTER_SCROLLING = 600;
/** The category picker has to be gone before the menu under it can scroll. */
const BEFORE_JUMP = 500;

/** The menu of a store. */
@Component({
  selector: 'app-order-page',
  imports: [
    AppContainerLayoutComponent,
    CartComponent,
    CategoryGridSelectComponent,
    CategorySelectComponent,
    CategorySideSelectComponent,
    FooterDirectoryComponent,
    HeaderNoticeComponent,
    HostTabsComponent,
    ItemGridComponent,
    LocaleStringPipe,
    MenuLoadingComponent,
    NoServiceComponent,
    OrderStoreInfoComponent,
    OrderToolbarComponent,
    StoreInfoComponent,
  ],
  host: { class: 'block h-full' },
  templateUrl: './order-page.component.html',
  styleUrl: './order-page.component.scss',
})
export class OrderPageComponent extends MenuVisit implements OnInit, OnDestroy {
  layout: 'default' | 'sticky' = 'default';
  subLayout: 'order-default' | 'order-sidecat' = 'order-default';
  gridType = 'MULTI_CAT';
  /** The guest picks a category before seeing its items. */
  catMode = this.navParams.get('catMode') === 'true';
  /** Shows the restaurant's information in place of its menu. */
  orderMode = false;

  protected readonly container = viewChild(AppContainerLayoutComponent);
  protected readonly grid = viewChild(ItemGridComponent);
  protected readonly tabBar = viewChild(CategorySelectComponent);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly earlierChoice = new EarlierChoice();
  private screen?: ScreenClass;
  private memberTurn?: number;
  private scrollPreventChangeCat = false;
  private lastScroll = 0;
  private scrollTimer?: ReturnType<typeof setTimeout>;
  private jumpTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    this.preselectCatId = this.navParams.get('catId');
    const time = Number(this.navParams.get('time'));
    this.directoryContext.debugTimestamp = time || undefined;
    this.pickLayout();
    this.follow(this.orderContext.listen('language'), () => {
      if (this.directoryContext.isCatering()) this.later(({ directory }) => directory.setPickupStoreId());
    });
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.navBarService.isPageDrawn.set(false);
    // The bar stands from the first frame: everything below it would move otherwise.
    this.mode = this.navParams.get('mode') || 'byod';
    this.orderContext.setInitMode(this.mode!);
    this.earlierChoice.takeFromHost(this.deepLinkTarget);
    this.followContexts();
    this.askForLogin();
    if (this.navParams.get('resultInfo')) this.changeQuery({ resultInfo: null });
    this.listenParams((params) => this.addressChanged(params));
    this.followScreen();
    this.later((actions) => actions.askForLocation());
    if (this.context.court) this.later(({ directory }) => directory.loadCourt(this.navParams.get('mode')));
    if (['cancel', 'error', 'msgHash'].some((name) => this.navParams.get(name)))
      this.act((actions) => actions.showPaymentResult());
    this.restoreChoice(() => this.init());
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.navBarService.isPageDrawn.set(true);
    this.giveUpLoad();
    clearTimeout(this.scrollTimer);
    clearTimeout(this.jumpTimer);
  }

  /** The kept page is in view again. */
  ngOnAttach(): void {
    if (this.isElsewhere()) {
      this.restoreChoice(() => this.init(this.confirmedMode && this.confirmedStore));
      return;
    }
    this.redrawGrid();
    if (this.orderContext.refreshMenu) {
      this.orderContextManager.recalculateAavailableCategories();
      this.orderContext.refreshMenu = false;
    }
    this.orderTimer.startTimer();
    this.tellCartCount();
    this.runProcessPendingActions();
  }

  // Layout

  override pickLayout(): void {
    const { layoutService } = this;
    layoutService.pickLayout();
    this.layout = layoutService.layout ?? this.layout;
    this.gridType = layoutService.gridType ?? this.gridType;
    this.subLayout = layoutService.subLayout ?? this.subLayout;
    this.catMode = this.opensWithPicker();
  }

  override redrawGrid(): void {
    this.grid()?.redraw();
  }

  /** The picker and the list at the side do this themselves. */
  override showPreselected(): void {
    const category = this.preselectCatId && this.orderContext.findCatById(this.preselectCatId);
    if (!category || this.catMode || this.subLayout === 'order-sidecat') return;
    afterNextRender(() => this.catChanged(category, 'auto'), { injector: this.injector });
  }

  protected isWide(): boolean {
    return this.platformService.platformClasses === 'desktop';
  }

  private opensWithPicker(): boolean {
    return this.platformService.isMobile() && !!this.layoutService.catMode;
  }

  private followScreen(): void {
    this.screen = this.platformService.platformClasses;
    this.zone.runOutsideAngular(() =>
      fromEvent(window, 'resize')
        .pipe(takeUntilDestroyed(this.destroyRef))
        .subscribe(() => {
          this.platformService.updateLayout();
          if (this.screen === this.platformService.platformClasses) return;
          this.screen = this.platformService.platformClasses;
          this.zone.run(() => this.screenChanged());
        }),
    );
  }

  /** A guest who turns the phone in the menu is not sent back to the picker. */
  private screenChanged(): void {
    const wasPicking = this.catMode;
    this.pickLayout();
    this.catMode &&= wasPicking;
  }

  // Categories

  catChanged(category?: Category | null, behavior: ScrollBehavior = 'smooth'): void {
    if (!category) return;
    this.scrollPreventChangeCat = true;
    this.orderContext.next('currentCategory', category);
    const index = this.findCatIndex(category);
    if (index >= 0) {
      this.scrollIndex = index;
      clearTimeout(this.jumpTimer);
      if (this.catMode) this.jumpTimer = setTimeout(() => this.jump(index, behavior), BEFORE_JUMP);
      else this.jump(index, behavior);
    }
    this.analyticsService.trackSelectCategory(category);
    this.analyticsService.trackSelectItemList(category, category.groups[0]);
  }

  /** A category was picked before its items are shown; the way back leads to the picker. */
  catModeChanged(category?: Category | null, behavior?: ScrollBehavior): void {
    this.catChanged(category, behavior);
    this.changeQuery({ back: true, catMode: false }, false);
    if (!category || this.orderContext.isVerified(category)) this.catMode = false;
    else this.viewWarning({ cat: category });
  }

  /** The keyboard goes on from the chosen category's name to its dishes. */
  protected enterCategory(category: Category): void {
    this.grid()?.focusSection(this.findCatIndex(category));
  }

  /** The menu was scrolled to another category. */
  scrollChange(index: number): void {
    if (this.preselectCatId) this.catMode = false;
    if (this.scrollPreventChangeCat) {
      clearTimeout(this.scrollTimer);
      this.scrollTimer = setTimeout(() => (this.scrollPreventChangeCat = false), AFTER_SCROLLING);
    } else {
      this.scrollIndex = index;
      if (Date.now() - this.lastScroll >= AFTER_JUMP && !this.orderContext.cgroups?.length)
        this.tabBar()?.centerToIndex(index);
    }
    const category = this.orderContext.availableCategories?.[index];
    if (!category) return;
    this.analyticsService.trackViewCategory(category);
    this.analyticsService.trackViewItemList(category, category.groups[0]);
  }

  /** 0 without a list, -1 when the category isn't in it. */
  findCatIndex(category?: Pick<Category, 'id'> | null): number {
    return this.orderContext.availableCategories?.findIndex(({ id }) => id === category?.id) ?? 0;
  }

  findCatGroupIndex(group?: Pick<CategoryGroup, 'id' | 'name'> | null): number {
    const isSame = (other: CategoryGroup) => other.id === group?.id && other.name === group?.name;
    return this.orderContext.cgroups?.findIndex(isSame) ?? 0;
  }

  findGroupCatIndex(group?: CategoryGroup | null, categoryId?: number | null): number {
    return group?.categoryIds?.findIndex((id) => id === categoryId) ?? 0;
  }

  private jump(index: number, behavior: ScrollBehavior): void {
    this.lastScroll = Date.now();
    this.grid()?.scrollToIndex(index, behavior, this.container()?.headerHeight);
    this.tabBar()?.centerToIndex(index);
  }

  private showCategoryGroup(group: CategoryGroup): void {
    const groupIndex = this.findCatGroupIndex(group);
    const categoryIndex = this.findGroupCatIndex(group, this.orderContext.currentCategory?.id);
    if (categoryIndex >= 0) this.tabBar()?.initCatGroupSelectedIndex(groupIndex, categoryIndex);
    if (groupIndex >= 0) this.tabBar()?.catGroupTabsCenterToIndex();
  }

  // Other things that the guest does

  /** Asks what has to be confirmed before the item or category can be ordered from. */
  viewWarning({ cat, item }: Omit<LockedTap, 'item'> & Partial<LockedTap>): void {
    this.act(({ lockedItems }) => {
      void lockedItems.unlock(cat, item).then((unlocked) => {
        if (unlocked) this.catMode = false;
      });
    });
  }

  switchingMode(showsInformation: boolean): void {
    this.orderMode = showsInformation;
  }

  reloadClicked(): void {
    // The new order takes over the lines of the present one, which are saved with every change.
    this.orderContext.restore(() => this.getMenuWithSession());
  }

  // What the page follows

  private followContexts(): void {
    const { orderContext } = this;
    this.follow(this.directoryContext.listen('sharedData'), (data) => {
      if (!data?.noServiceCode) return;
      this.noServiceCode = data.noServiceCode;
      this.noService = data.noServiceCode !== 'ok';
    });
    this.follow(orderContext.listen('order'), () => {
      this.tellCartCount();
      if (this.platformService.isSDK()) this.later((actions) => actions.tellHost());
    });
    this.follow(orderContext.listen('member'), (member) => this.memberChanged(member));
    this.follow(orderContext.listen('currentCategory'), (category) => {
      const index = this.findCatIndex(category);
      if (category && this.grid() && index >= 0) this.tabBar()?.centerToIndex(index);
    });
    this.follow(orderContext.listen('currenCatGroup'), (group) => {
      if (group) this.showCategoryGroup(group);
    });
    // A link into the app that leads to this page changes nothing in the address.
    this.follow(this.deepLinkService.arrived, () => {
      if (!this.loadingMenu && this.host.isConnected) this.runProcessPendingActions();
    });
    // The value from before the page was opened has had its effect.
    this.follow(orderContext.listen('modeChanged').pipe(skip(1)), (changed) => {
      if (changed) this.reloadClicked();
    });
  }

  /** In a food court the cart holds what was chosen at every store. */
  protected override tellCartCount(): void {
    const count = this.orderManager.getManagers().reduce((sum, manager) => sum + manager.count, 0);
    this.later(({ directory }) => directory.setCartCount(count));
  }

  private memberChanged(member: Member | null): void {
    this.member = member;
    this.orderContextManager.refreshPriceRule();
    if (!member?.guest) this.orderManager.setMemberPoints(member);
    this.renewSession();
    const { turn } = this.memberContext;
    this.memberTurn ??= turn;
    if (turn !== this.memberTurn) {
      this.memberTurn = turn;
      this.orderContextManager.recalculateAavailableCategories();
      this.favoriteItemService.getBookmarks();
    }
    if (!member && this.getSetting('mandatoryLogin', false)) this.orderManager.clearOrderItems();
  }

  private addressChanged(params: Params): void {
    const param = (name: string) => this.navParams.get(name);
    const { orderContext } = this;
    const chosen = orderContext.isPreKiosk() && orderContext.getPrekioskSelectMode();
    const mode = chosen || param('mode') || 'byod';
    this.orderManager.setSourceUrl();

    const confirmedMode = String(param('confirmedMode') ?? true) === 'true';
    const confirmedStore = String(param('confirmedStore') ?? true) === 'true';
    const isOther =
      `${param('storeId')}` !== `${this.storeId}` ||
      mode !== this.mode ||
      mode === this.context.defaultStoreMode;
    if (('storeId' in params || 'mode' in params) && isOther) {
      const wasConfirmed = this.confirmedMode && this.confirmedStore;
      this.restoreChoice(() => this.init(wasConfirmed));
    } else if (confirmedMode !== this.confirmedMode || confirmedStore !== this.confirmedStore) {
      this.runProcessPendingActions();
    }
    this.confirmedMode = confirmedMode;
    this.confirmedStore = confirmedStore;
    this.catMode = 'catMode' in params ? params['catMode'] === 'true' : this.opensWithPicker();
  }

  // Parts of the start

  private restoreChoice(callback: () => void): void {
    this.loadHotelService().then(
      () => this.earlierChoice.restore(this.navParams, () => this.destroyRef.destroyed || callback()),
      (error: unknown) => this.showLoadError(error),
    );
  }

  private askForLogin(): void {
    const { groupId, brandId, crm } = this.context;
    const isNeeded = this.getSetting('mandatoryLogin', false) && crm?.features?.includes('registration');
    if (!isNeeded || this.memberContext.isSignedIn() || this.memberContext.continueAsGuest) return;
    const place = groupId ? `group/${groupId}` : `brand/${brandId}`;
    this.routingService.navigateModal(
      `auth/login/${place}`,
      { mandatory: true },
      { queryParams: { disableClose: true } },
    );
  }

  private follow<T>(values: Observable<T>, callback: (value: T) => void): void {
    values.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(callback);
  }
}
