// eslint-disable-next-line no-restricted-imports -- no page of the app imports this module
import { DecimalPipe } from '@angular/common';
import { NgModule } from '@angular/core';
import { ComponentsModule } from './components.module';
import { AppContainerLayoutComponent } from './widgets/frame/app-container-layout.component';
import { AppSwiperComponent } from './widgets/lists/app-swiper.component';
import { FavoriteItemsButtonComponent } from './widgets/nav-bar/favorite-items-button.component';
import { FooterDirectoryComponent } from './widgets/footer/footer-directory.component';
import { FooterComponent } from './widgets/footer/footer.component';
import { LanguageSelectComponent } from './widgets/nav-bar/language-select.component';
import { AppNavBarComponent } from './widgets/nav-bar/app-nav-bar.component';
import { RefreshButtonComponent } from './widgets/nav-bar/refresh-button.component';
import { SearchButtonComponent } from './widgets/nav-bar/search-button.component';
import { SubBarComponent } from './widgets/frame/sub-bar.component';
import { UserButtonComponent } from './widgets/account/user-button.component';

const widgets = [
  AppContainerLayoutComponent,
  AppNavBarComponent,
  AppSwiperComponent,
  FavoriteItemsButtonComponent,
  FooterComponent,
  FooterDirectoryComponent,
  LanguageSelectComponent,
  RefreshButtonComponent,
  SearchButtonComponent,
  SubBarComponent,
  UserButtonComponent,
];

/** The page frame, its bars and what stands on them, for code that wants the whole set. */
@NgModule({
  imports: [...widgets],
  exports: [ComponentsModule, ...widgets],
  providers: [DecimalPipe],
})
export class UxModule {}
