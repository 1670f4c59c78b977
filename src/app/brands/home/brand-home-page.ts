import { Directive, type OnInit, inject } from '@angular/core';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { BasePage } from '../../ui/bases/base-page';
import type { AdFilterOptions, AdRecord } from '../../ui/services/ad-rules';

/** Base of the brands' home pages. They are kept for the way back, so `ngOnInit` does not run on a return. */
@Directive()
export abstract class BrandHomePage extends BasePage implements OnInit {
  /** Milliseconds for which the shell's start screen stays. */
  protected readonly preloaderDelay: number = 1000;
  menuPath = 'appside/menu';

  private readonly links = inject(DeepLinkService);

  override ngOnInit(): void {
    super.ngOnInit();
    const dismiss = () => this.routingService.dismissPreLoader();
    if (this.platformService.isNative()) setTimeout(dismiss, this.preloaderDelay);
    else dismiss();
  }

  /** A guest's device has a session too. */
  protected isSignedInMember(): boolean {
    return this.memberContext.isSignedIn() && !this.memberContext.isGuest();
  }

  protected adsOf(trigger: string, options: AdFilterOptions = {}): AdRecord[] {
    return this.adService.filterAds(this.context.ads as AdRecord[] | undefined, trigger, options);
  }

  protected menuClicked(): void {
    this.openModal(this.menuPath, {}, this.route.snapshot.queryParams);
  }

  protected goInbox(): void {
    this.goPage('inbox');
  }

  protected goLogin(): void {
    this.openModal(`auth/login/brand/${this.context.brandId}`);
  }

  protected openAd(ad: AdRecord): void {
    this.openModal('directory/ad', { ad });
  }

  /** The pop-up marks what it shows as seen. */
  protected displayPopup(): void {
    if (this.links.asksForMore) return;
    const adsData = this.adsOf('app-home-popup', { isSignIn: this.isSignedInMember(), checkFreq: true });
    if (adsData.length) this.openModal('directory/popup', { adsData }, { advertisement: true });
  }

  /** One of the brand's pages, such as "news". */
  protected goPage(name: string, queryParams: Record<string, unknown> = {}): void {
    this.routingService.navigate(`app/${name}/brand/${this.context.brandId}`, { queryParams });
  }

  protected openModal(path: string, input: object = {}, queryParams?: Record<string, unknown>): void {
    this.routingService.navigateModal(path, input, queryParams ? { queryParams } : {});
  }
}
