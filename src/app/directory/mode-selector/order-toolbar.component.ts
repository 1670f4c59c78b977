import {
  Component,
  DestroyRef,
  EventEmitter,
  Input,
  OnInit,
  Output,
  booleanAttribute,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { DirectoryContext } from '../../core/context/directory-context';
import { MemberContext } from '../../core/context/member-context';
import { ModeSelectorDirectoryComponent } from './mode-selector-directory.component';
import { BaseOrderComponent } from '../../engine/flow/base-order-component';
import { IconComponent } from '../../ui/widgets/pictures/icon.component';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';

/** The bar of the ordering screens: the app's bar with what the guest is ordering in it, or below it on narrow screens. */
@Component({
  selector: 'app-order-toolbar',
  imports: [AppNavBarComponent, IconComponent, ModeSelectorDirectoryComponent, TranslatePipe],
  host: { class: 'relative z-[100000] block' },
  templateUrl: './order-toolbar.component.html',
})
export class OrderToolbarComponent extends BaseOrderComponent implements OnInit {
  @Input({ transform: booleanAttribute }) showBack = false;
  @Input() mode?: string | null;
  /** The store can't take orders now: there is no bag. */
  @Input({ transform: booleanAttribute }) noService = false;

  /** The guest wants to enter a table number. */
  @Output() readonly openInputDialog = new EventEmitter<void>();
  /** The guest tapped the cart button. */
  @Output() readonly checkout = new EventEmitter<void>();

  showMode = true;
  showUser = false;
  showSearch = false;

  protected readonly directoryContext = inject(DirectoryContext);
  private readonly memberContext = inject(MemberContext);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.showMode = this.mode !== 'kiosk' && (this.mode !== 'web' || !!this.navParams.get('brandId'));
    // The way back out of a court's store is the court; mini-programs have no other button for it.
    if (this.orderContext.court || this.route.snapshot.queryParams['courtId']) this.showBack = false;
    if (this.platformService.isEmbedded()) this.showBack = true;
    this.context
      .listen('settingManagerDataChange')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.showUser = this.canLogin();
        this.showSearch = this.settingManager.get('menu.enableSearch', false);
      });
    // For the amount under the bag, which also shows where there is no cart beside the menu.
    this.context
      .listen('order')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.getDisplayTotal());
  }

  get showLanguage(): boolean {
    const { languages = [] } = (this.context.store ?? {}) as { languages?: string[] };
    const { platformService: platform } = this;
    // The web site has the channel "app" too.
    const isInApp = platform.isNative() && platform.isApp();
    return languages.length > 1 && !isInApp && !platform.isSDK();
  }

  canLogin(): boolean {
    return this.memberContext.canLogin(this.mode);
  }

  /** An address that only shows the menu has nothing to choose. */
  isEgiftHideNav(): boolean {
    return this.routingService.getNavParams(this.routingService.getCurrentRoute(), 'mode') === 'web';
  }

  /**
   * What is being ordered comes with the first items of the menu, as its code would hold them up. At a table it has more lines, which
   * must not push the items down.
   */
  protected isEntered(): boolean {
    const isAtTable = this.mode === 'byod' || this.mode === 'dinein';
    return isAtTable || this.noService || this.navBarService.isPageDrawn();
  }

  cartClicked(): void {
    this.checkout.emit();
  }

  openInputTable(): void {
    this.openInputDialog.emit();
  }
}
