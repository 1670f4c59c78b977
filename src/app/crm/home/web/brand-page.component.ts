import { Component, OnInit, afterNextRender } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Subscription } from 'rxjs';
import { edition } from '../../../core/config/edition';
import type { Store } from '../../../model/store/store';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { FooterDirectoryComponent } from '../../../ui/widgets/footer/footer-directory.component';
import { BaseHomePage } from './base-home-page';
import { SplashComponent } from './splash/splash.component';
import { EgiftButtonComponent } from './widgets/egift-button.component';
import { FeatureColumnComponent } from './widgets/feature-column.component';
import { HomeBarComponent } from './widgets/home-bar.component';
import { HomeHeaderComponent } from './widgets/home-header.component';

/** A brand's front door on the web. */
@Component({
  selector: 'app-brand-page',
  imports: [
    AppContainerLayoutComponent,
    EgiftButtonComponent,
    FeatureColumnComponent,
    FooterDirectoryComponent,
    HomeBarComponent,
    HomeHeaderComponent,
    LocaleStringPipe,
    SplashComponent,
  ],
  templateUrl: './brand-page.component.html',
})
export class BrandPageComponent extends BaseHomePage implements OnInit {
  readonly brand = this.context.brand ?? this.context.court;
  readonly brandId: string = this.navParams.get('brandId');
  readonly mode: string | undefined = this.navParams.get('mode') ?? this.context.defaultStoreMode;
  readonly storeId: string | undefined = this.navParams.get('storeId');
  readonly isQXPH = !!edition.qxPhBrandId && Number(this.brandId) === edition.qxPhBrandId;
  readonly simpleLayout =
    !this.hasFeaturedItems() || this.settingManager.get('hideBrandHomeFeaturedItems', false);
  readonly sellsGifts = !!(this.brand?.modes as string[] | undefined)?.includes('web');
  egiftStore: Store[] = [];

  private giftSearch?: Subscription;

  constructor() {
    super();
    // Not before the page is on the screen: it has no need of that code.
    afterNextRender(() => requestAnimationFrame(() => this.zone.run(() => this.loadOrdering())));
  }

  ngOnInit(): void {
    this.restoreDirectoryLater();
  }

  protected override onReturn(): void {
    // The way here led through a food court, which has a choice of its own.
    this.restoreDirectoryLater();
  }

  /** A table's own menu knows no other place: whoever has paid there and left finds the way elsewhere here. */
  protected get showsMode(): boolean {
    const { menu, totalCart } = this.directoryContext;
    return !!totalCart || !!menu.spot || this.isLoggedIn();
  }

  /** Once more for a guest who has tapped the button in vain, and then on to the store: the first search may have failed. */
  async eGiftStoreList(button?: EgiftButtonComponent): Promise<void> {
    const { DirectoryContextManager } = await this.lateCode.keepTrying(
      () => import('../../../directory/directory-context-manager'),
    );
    if (this.destroyRef.destroyed) return;
    const country = (this.context.form as { country?: string } | undefined)?.country;
    this.giftSearch?.unsubscribe();
    this.giftSearch = this.injector
      .get(DirectoryContextManager)
      .searchStores(this.brandId, 'web', this.platformService.getChannel(), null, 0, '', null, country)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (stores) => {
          this.egiftStore = stores;
          if (stores.length && this.isOnTop()) button?.orderClicked(stores[0].id);
        },
        error: (error) => {
          if (button && this.isOnTop()) this.dialogService.showError(error, false);
          else console.warn('No gift store', error);
        },
      });
  }

  private loadOrdering(): void {
    this.withOrdering(() => {
      if (this.sellsGifts && !this.giftSearch) void this.eGiftStoreList();
    });
  }
}
