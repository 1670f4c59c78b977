import { Component, type OnInit } from '@angular/core';
import { BaseCrmPage } from '../../crm/shell/base-crm-page';
import { scrolledBy } from '../../ui/behaviours/scroller';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { AppContainerLayoutComponent } from '../../ui/widgets/frame/app-container-layout.component';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { placeOfLink } from '../crm/link-place';
import { FeskoSplashComponent } from './fesko-splash.component';

const LOGO_SCROLLED_AT = 160;

/** A member home that is only the splash: guests log in from there. */
@Component({
  selector: 'app-home-page',
  imports: [AppContainerLayoutComponent, AppNavBarComponent, FeskoSplashComponent, LocaleStringPipe],
  host: { class: 'fesko block h-full bg-page' },
  template: `
    <app-container-layout (scrollOnCenter)="onScroll($event)">
      <app-nav-bar nav menu language user homePage [title]="context.brand | i18n: context.userLang" />
      <div center class="mx-auto flex min-h-full max-w-panel flex-col" [class.simple-layout]="simpleLayout">
        <app-splash
          class="flex-1"
          displayDesktopBtn
          [changeScrollLogo]="changeScrollLogo"
          [storeMode]="storeMode"
        />
      </div>
    </app-container-layout>
  `,
})
export class FeskoHomePageComponent extends BaseCrmPage implements OnInit {
  protected readonly simpleLayout = this.checkSimpleLayout();
  protected storeMode = false;
  protected changeScrollLogo = false;

  override ngOnInit(): void {
    this.storeMode = !!placeOfLink(this.navParams).storeId;
  }

  protected onScroll(event: Event): void {
    this.changeScrollLogo = scrolledBy(event).scrollTop >= LOGO_SCROLLED_AT;
  }

  private checkSimpleLayout(): boolean {
    return (
      this.settingManager.get('hideBrandHomeFeaturedItems', false) || !this.context.featuredItems?.length
    );
  }
}
