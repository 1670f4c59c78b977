import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';
import type { Ad } from '../../model/store/store-records';
import { AdService } from '../../ui/services/ad.service';
import { AppLinkService } from '../../ui/services/app-link.service';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Offers the brand's own phone app. */
@Component({
  selector: 'app-app-link-page',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [back]="false" />
    <div class="ui-body px-6 pb-6">
      <div class="mx-auto flex min-h-full max-w-80 flex-col justify-center gap-2 text-center">
        @for (ad of ads; track ad.id) {
          <app-img class="mb-2 rounded-lg" [content]="ad" [pw]="1080" [locale]="context.userLang" />
        } @empty {
          <app-img class="mx-auto w-32" constrain="contain" imgName="logo" [content]="context.brand" />
        }
        <h1 class="text-xl font-semibold">
          {{
            'directory.pages.app-link-page.title'
              | translate: { name: (context.brand | i18n: context.userLang) }
          }}
        </h1>
        <p class="text-base text-ink-soft">{{ 'directory.pages.app-link-page.text' | translate }}</p>
      </div>
    </div>
    <footer class="ui-action-bar">
      @if (appLinkService.applink; as link) {
        <button
          type="button"
          class="ui-btn ui-btn-primary"
          (throttleClick)="platformService.openExternalLink(link)"
        >
          {{
            (appLinkService.appPlatform === 'ios'
              ? 'directory.pages.app-link-page.download-ios'
              : 'directory.pages.app-link-page.download-android'
            ) | translate
          }}
        </button>
      }
      <button type="button" class="ui-btn ui-btn-text" (click)="routingService.navigateCloseAllModal()">
        {{ 'directory.pages.app-link-page.stay' | translate }}
      </button>
    </footer>
  `,
})
export default class AppLinkPageComponent {
  protected readonly context = inject(AppContext);
  protected readonly appLinkService = inject(AppLinkService);
  protected readonly platformService = inject(PlatformService);
  protected readonly routingService = inject(RoutingService);
  protected readonly ads = inject(AdService).filterAds(
    this.context.ads as Ad[] | undefined,
    'app-link-banner',
    {
      isSignIn: this.context.isSignedIn(),
    },
  );

  constructor() {
    // A menu's entry opens the page without the home page's check.
    if (!this.appLinkService.applink) this.appLinkService.findAppLink();
  }
}
