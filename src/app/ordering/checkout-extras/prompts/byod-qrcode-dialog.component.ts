/*
 * Shows the number and the QR code of the order that came with the navigation. The two are drawn
 * independently: an order with a number but no code shows just the number, and without an order
 * only the title is left.
 */
import { Component } from '@angular/core';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BasePage } from '../../../ui/bases/base-page';
import { QrCodeComponent } from '../../../ui/widgets/qr/qr-code.component';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** An order's code, for the staff to scan. */
@Component({
  selector: 'app-byod-qrcode-dialog',
  imports: [QrCodeComponent, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    @let title = 'byod.pages.byod-qrcode-dialog.qr-code-title' | translate;
    <app-sub-bar [close]="false" />
    <div class="ui-body flex flex-col items-center gap-3 p-4 text-center">
      <h1 class="text-xl font-semibold">{{ title }}</h1>
      @if (order?.orderNo; as orderNo) {
        <p class="text-2xl font-semibold" translate="no">#{{ orderNo }}</p>
      }
      @if (order?.qrcode; as qrcode) {
        <app-qr-code level="M" [text]="qrcode" [width]="300" [label]="title" />
      }
    </div>
  `,
})
export default class ByodQrcodeDialogComponent extends BasePage {
  /**
   * The cast checks nothing at run time, so the template reads every property with optional
   * chaining.
   */
  protected readonly order = this.navParams.input?.['order'] as PlacedOrder | undefined;
}
