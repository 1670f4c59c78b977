import { Clipboard } from '@angular/cdk/clipboard';
import { Component, inject } from '@angular/core';
import dayjs from 'dayjs';
import { withoutSession } from '../../../model/links';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { drawQrCode } from '../../../ui/widgets/qr/qr-picture';
import { ReceiptView } from '../receipt/receipt-view';
import { copyText, download } from '../share/take-along';

/** The code that staff scan to take an order's payment. */
@Component({
  selector: 'app-byod-qrcode',
  imports: [screenParts],
  host: { class: 'flex flex-col items-center text-center' },
  template: `
    @let title = 'byod.pages.byod-qrcode-dialog.qr-code-title-only' | translate;
    <p class="text-base font-semibold">{{ title }}</p>
    @if (picture; as src) {
      <div id="orderQrcode"><img width="250" height="250" [alt]="title" [src]="src" /></div>
    }
    @if (order.pickupInfo?.qrcode || (order.orderNo && '#' + order.orderNo); as code) {
      <p class="text-2xl font-semibold" translate="no">{{ code }}</p>
    }
    <div class="mt-3 flex w-full flex-col gap-2 empty:hidden">
      @if (showCopyLocationHrefBtn) {
        <button type="button" class="ui-btn ui-btn-secondary" (throttleClick)="copyLink()">
          {{ 'byod.pages.byod-qrcode-dialog.copy-link' | translate }}
        </button>
      }
      @if (showDownloadQrcodeBtn && picture) {
        <button type="button" class="ui-btn ui-btn-secondary" (throttleClick)="downloadQrcode()">
          {{ 'byod.pages.byod-qrcode-dialog.download-qrcode' | translate }}
        </button>
      }
    </div>
  `,
})
export class ByodQrcodeComponent extends ReceiptView {
  protected readonly showCopyLocationHrefBtn = this.settingManager.get('showCopyLocationHrefBtn', false);
  protected readonly showDownloadQrcodeBtn =
    this.settingManager.get('showDownloadQrcodeBtn', false) && !this.platformService.isNative();

  private readonly clipboard = inject(Clipboard);
  private drawn?: { qrData: string; picture: string };

  /** A live update may bring another code. */
  protected get picture(): string | undefined {
    const qrData = this.order.qrcode;
    if (!qrData) return undefined;
    if (this.drawn?.qrData !== qrData)
      this.drawn = { qrData, picture: drawQrCode(qrData, 500).toDataURL('image/png') };
    return this.drawn.picture;
  }

  async copyLink(): Promise<void> {
    const isCopied = await copyText(withoutSession(location.href), this.clipboard);
    if (isCopied) this.dialogService.showToast('global.copy-successful', 1000);
    else this.dialogService.showToast('global.copy-failed');
  }

  /** This block's own picture: a history may show several. */
  downloadQrcode(): void {
    const { picture, order } = this;
    const name = order.orderNo ? `#${order.orderNo}` : 'orderQrcode';
    if (picture) download(picture, `${name}-${dayjs().format('YYYY-MM-DD-hhmmss')}.png`);
  }
}
