import { NgModule } from '@angular/core';
import { AgreementComponent } from '../ui/widgets/agreement/agreement.component';
import { DeliveryComponent } from './address/delivery.component';
import { ArticleComponent } from './content/article.component';
import { DirectorySharedModule } from './directory-shared.module';
import { SideMenuComponent } from './side-menu/side-menu.component';
import { StoreCardModule } from './store-card.module';
import { LastVisitedStoresComponent } from './stores/last-visited-stores.component';
import { SearchBarComponent } from './stores/search-bar.component';
import { StoreListMobileFilterComponent } from './stores/store-list-mobile-filter.component';
import { StoreListComponent } from './stores/store-list.component';
import { TakeawayComponent } from './stores/takeaway.component';
import { WebComponent } from './stores/web.component';

const widgets = [
  AgreementComponent,
  ArticleComponent,
  DeliveryComponent,
  LastVisitedStoresComponent,
  SearchBarComponent,
  SideMenuComponent,
  StoreListComponent,
  StoreListMobileFilterComponent,
  TakeawayComponent,
  WebComponent,
];

/** The widgets of the directory, for code that wants the whole set. A page that imports only its own downloads less. */
@NgModule({ imports: [...widgets], exports: [DirectorySharedModule, StoreCardModule, ...widgets] })
export class DirectoryComponentsModule {}
