import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { fromEvent } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { RoutingService } from '../../../core/routing/routing.service';
import type { AdRecord } from '../../../ui/services/ad-rules';
import { AdService } from '../../../ui/services/ad.service';

/** What every member home does when it is entered. */
export class HomeVisit {
  private readonly context = inject(MemberContext);
  private readonly appContext = inject(AppContext);
  private readonly adService = inject(AdService);
  private readonly links = inject(DeepLinkService);
  private readonly routingService = inject(RoutingService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isComingBack =
    (this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation())?.trigger === 'popstate';

  /** The member's QR sheet makes the offer, in place of the browser. */
  keepInstallOffer(): void {
    fromEvent(window, 'beforeinstallprompt')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((offer) => {
        offer.preventDefault();
        this.context.deferredPrompt = offer;
      });
  }

  adsOf(trigger: string, checkFreq = false): AdRecord[] {
    const options = { isSignIn: this.context.isSignedIn(), checkFreq };
    return this.adService.filterAds(this.appContext.ads as AdRecord[] | undefined, trigger, options);
  }

  showPopup(): void {
    // As a modal the page is made anew when its pop-up closes: one that shows always would never let the guest back.
    const adsData = this.isComingBack || this.links.asksForMore ? [] : this.adsOf('crm-home-popup', true);
    if (adsData.length)
      this.routingService.navigateModal(
        'directory/popup',
        { adsData },
        { queryParams: { advertisement: true } },
      );
  }
}
