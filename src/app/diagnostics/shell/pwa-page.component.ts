import { Component, inject } from '@angular/core';
import { Data } from '../../model/data';
import { Brand } from '../../model/store/store';
import { BasePage } from '../../ui/bases/base-page';
import { testSettings } from '../test-settings';
import { PwaService } from './pwa.service';

@Component({
  selector: 'app-pwa-page',
  template: `
    @if (inited) {
      <main class="test-sheet min-h-dvh items-center justify-center gap-6 bg-primary text-on-primary">
        <h1>{{ brand?.name }}</h1>
        @if (getImage(brand, 'logo'); as logo) {
          <img class="size-32 object-contain" alt="" fetchpriority="high" [src]="logo" />
        }
        <button type="button" class="ui-btn ui-btn-secondary bg-surface" (click)="pwaService.promptHome()">
          ADD HOME PAGE
        </button>
      </main>
    }
  `,
})
export class PwaPageComponent extends BasePage {
  inited = false;

  protected readonly pwaService = inject(PwaService);

  override ngOnInit(): void {
    super.ngOnInit();
    // A loaded context takes over the running app, so a link must not choose it freely.
    const brandId = Number(this.navParams.get('brandId'));
    if (testSettings.pwaBrandIds.includes(brandId)) this.autoContext(undefined, { brandId });
    else this.init();
  }

  override init(): void {
    this.inited = true;
    this.brand = this.context.brand && Data.toData(Brand, this.context.brand);
    this.pwaService.setWebManifest();
  }
}
