import { Component } from '@angular/core';
import { BaseCrmPage } from '../shell/base-crm-page';
import { StoreDetailComponent } from './store-detail.component';

/** The current store under an address of its own. */
@Component({
  selector: 'app-store-detail-page',
  imports: [StoreDetailComponent],
  host: { class: 'ui-page bg-page' },
  template: `
    @if (storeService.currentStore; as current) {
      <app-store-detail [store]="current" [isOpened]="isOpened" (backBtnClicked)="back()" />
    }
  `,
})
export default class StoreDetailPageComponent extends BaseCrmPage {
  protected readonly isOpened = this.storeService.isCurrentStoreOpened();
}
