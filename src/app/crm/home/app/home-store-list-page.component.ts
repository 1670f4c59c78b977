import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DeliveryComponent } from '../../../directory/address/delivery.component';
import { TakeawayComponent } from '../../../directory/stores/takeaway.component';
import { WebComponent } from '../../../directory/stores/web.component';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { DirectoryPageComponent } from '../../directory/directory-page.component';

/** The directory as a tab of the app. */
@Component({
  selector: 'app-store-list-page',
  imports: [
    AppNavBarComponent,
    DeliveryComponent,
    IconComponent,
    TakeawayComponent,
    TranslatePipe,
    WebComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: '../../directory/directory-page.component.html',
})
export class HomeStoreListPageComponent extends DirectoryPageComponent {}
