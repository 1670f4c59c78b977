import { ChangeDetectionStrategy, Component, type OnInit, inject, signal } from '@angular/core';
import { DELIVERY, DINE_IN, DirectoryContext, TAKEAWAY, WEB } from '../../core/context/directory-context';
import { MemberContextManager } from '../../core/member/member-context-manager';
import { CustomRouteReuseStrategy } from '../../core/routing/custom-route-reuse-strategy';
import { DeliveryComponent } from '../../directory/address/delivery.component';
import { DirectoryContextManager } from '../../directory/directory-context-manager';
import { DirectoryService } from '../../directory/directory.service';
import { preselectedMode } from '../../directory/modes/mode-lists';
import { TakeawayComponent } from '../../directory/stores/takeaway.component';
import { WebComponent } from '../../directory/stores/web.component';
import { OrderFlowManager } from '../../engine/flow/order-flow-manager';
import { BasePage } from '../../ui/bases/base-page';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { screenParts } from '../../ui/widgets/screen-parts';

const TITLE = 'store.directory.title';
const TABS = [TAKEAWAY, DELIVERY, DINE_IN, WEB];

export const directoryParts = [
  AppNavBarComponent,
  DeliveryComponent,
  TakeawayComponent,
  WebComponent,
  screenParts,
];

/** A tab for each mode of the brand, with that mode's stores. */
@Component({
  selector: 'app-directory-page',
  imports: directoryParts,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-page' },
  templateUrl: './directory-page.component.html',
})
export class DirectoryPageComponent extends BasePage implements OnInit {
  modes: string[] = [];
  readonly selectedMode = signal<string | null>(null);

  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly directoryService = inject(DirectoryService);
  private readonly orderFlowManager = inject(OrderFlowManager);
  /** A guest who comes back from the form for an address would never get past it. */
  private asksForAddress = !inject(CustomRouteReuseStrategy).backward;
  private totalSavedAddress?: number;

  constructor() {
    super();
    this.analyticsService.trackLocationStart();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { directoryContext, navParams } = this;
    const replaceUrl = this.route.snapshot.data['replaceUrl'] as boolean | null | undefined;
    directoryContext.replaceUrlNavToOrderPage = replaceUrl ?? directoryContext.replaceUrlNavToOrderPage;
    if (navParams.get('brandId')) directoryContext.fromHomeType = 'brand';
    directoryContext.changeLocationMode = navParams.get('action') === 'changeLoc';
    // A cart for later keeps its time also after a reload.
    directoryContext.restoreFromStorage();
    this.modes = directoryContext.isCatering()
      ? [TAKEAWAY, DELIVERY]
      : (this.brand?.modes ?? []).filter((mode) => TABS.includes(mode));
    this.open(this.firstTab());
  }

  modeChanged(mode: string): void {
    this.asksForAddress = true;
    if (mode === this.selectedMode()) return this.askForAddress();
    this.totalSavedAddress = undefined;
    this.open(mode);
    this.analyticsService.trackSelectMode(mode);
  }

  updateTotalSavedAddress(count: number): void {
    this.totalSavedAddress = count;
    this.askForAddress();
  }

  protected titleOf(text: string): string {
    return text === TITLE ? '' : text;
  }

  private firstTab(): string | null {
    const { directoryContext, navParams, modes } = this;
    if (directoryContext.isCatering()) return this.defaultChoice(TAKEAWAY);
    if (!directoryContext.changeLocationMode) {
      // Nobody has asked yet when the order is for.
      if (!directoryContext.tempState.scheduleTime) delete directoryContext.tempState.asap;
      directoryContext.changeLocationMode = navParams.get('action') === 'changeLocAux';
      return navParams.get('mode') ?? this.defaultChoice(modes[0]);
    }
    directoryContext.cloneStateToTemp();
    const { mode } = directoryContext.tempState;
    if (!mode || !modes.includes(mode)) return this.defaultChoice(modes[0]);
    return this.orderFlowManager.isModeConfirmed() ? mode : this.defaultChoice(mode);
  }

  private defaultChoice(proposed?: string): string | null {
    this.analyticsService.trackSelectMode(proposed);
    return preselectedMode(this.getSetting('locatorPreSelectedMode'), this.modes, proposed);
  }

  private open(mode: string | null): void {
    this.selectedMode.set(mode);
    this.directoryContextManager.setSelectedMode(mode);
    // Addresses need a session, which a guest may not have yet.
    if (mode === DELIVERY) this.injector.get(MemberContextManager).checkDeviceLogin();
  }

  private askForAddress(): void {
    if (this.asksForAddress && this.totalSavedAddress === 0) this.directoryService.navigateToAddAddressPage();
  }
}
