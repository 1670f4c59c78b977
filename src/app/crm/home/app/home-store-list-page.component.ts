import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DirectoryPageComponent, directoryParts } from '../../directory/directory-page.component';

/** The directory as a tab of the app. */
@Component({
  selector: 'app-store-list-page',
  imports: directoryParts,
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: '../../directory/directory-page.component.html',
})
export default class HomeStoreListPageComponent extends DirectoryPageComponent {}
