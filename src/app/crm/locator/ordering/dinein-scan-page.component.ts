import { Component, type OnInit } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { PageBarComponent } from '../page-bar.component';

/** Tells why scanning a table's code has led nowhere. */
@Component({
  selector: 'app-ordering-page',
  imports: [PageBarComponent, screenParts],
  host: { class: 'ui-page bg-surface', 'data-page': 'dinein' },
  template: `
    <app-page-bar
      heading="crm.ordering.ordering"
      [back]="canBack() || !!(outcome.showContent || outcome.invalidQr)"
      [menu]="hasMenu()"
      (backClicked)="back()"
      (menuClicked)="showMenu()"
    />
    <div class="ui-body flex flex-col items-center justify-center gap-2 px-6 py-8 text-center">
      @if (outcome.showContent) {
        <span class="center mb-2 size-24 flex-none rounded-full bg-sunken text-ink-soft">
          <app-icon source="mat" name="photo_camera" [size]="48" />
        </span>
        <h2 class="text-lg font-semibold">{{ 'crm.ordering.no-camera-header' | translate }}</h2>
        <p class="max-w-sm text-ink-soft">
          {{ 'crm.ordering.no-camera-msg1' | translate }}<br />
          {{ 'crm.ordering.no-camera-msg2' | translate }}
        </p>
        <button type="button" class="ui-btn ui-btn-primary mt-4 w-auto" (throttleClick)="openSettings()">
          {{ 'crm.ordering.system-settings' | translate }}
        </button>
      }
      @if (outcome.invalidQr) {
        <span class="center mb-2 size-24 flex-none rounded-full bg-sunken text-ink-soft">
          <app-icon source="mat" name="qr_code" [size]="48" />
        </span>
        <h2 class="text-lg font-semibold">{{ 'crm.ordering.invalid-qrcode' | translate }}</h2>
      }
    </div>
  `,
})
export default class DineinScanPageComponent extends BaseCrmPage implements OnInit {
  protected outcome: { showContent?: boolean; invalidQr?: boolean } = {};

  override ngOnInit(): void {
    super.ngOnInit();
    this.outcome = this.routerLoc.getState() ?? {};
  }

  protected openSettings(): void {
    this.back();
    (this.context.app?.['openSettingsService'] as { open(): void } | undefined)?.open();
  }
}
