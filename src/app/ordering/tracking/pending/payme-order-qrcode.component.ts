import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import type { PostedCharge } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { CountDownComponent } from './count-down.component';
import { drawPayCode, payCodeVersion } from './pay-code';
import { PayStepsComponent } from './pay-steps.component';

interface PaymeCharge {
  /** Seconds. */
  effectiveDuration?: number;
  businessLogos?: { normal?: string };
}

const OWN_ICON = 'assets/images/payments/icon_payme.svg';

@Component({
  selector: 'app-payme-order-qrcode',
  imports: [CountDownComponent, PayStepsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-card flex flex-col items-center gap-2 text-center' },
  template: `
    <img
      class="h-10 max-w-40 object-contain"
      alt=""
      [src]="payme()?.businessLogos?.normal || 'assets/images/payments/payme_logo.svg'"
    />
    <h2 class="text-lg font-semibold">{{ 'payments.payme-hint' | translate }}</h2>
    @if (order(); as order) {
      <p class="text-2xl font-semibold">{{ order.currency }}{{ order.chargeAmount || order.grandTotal }}</p>
    }
    @if (qrData()) {
      @if (lifetime()) {
        <app-count-down class="h-5 text-ink-soft" [time]="lifetime()" (stop)="isExpired.set(true)" />
      }
      <div class="relative max-w-full">
        <canvas
          #canvas
          class="aspect-square w-75 max-w-full"
          role="img"
          [id]="canvasId"
          [attr.aria-label]="'payments.code-to-pay' | translate"
        ></canvas>
        @if (isExpired()) {
          <p class="absolute inset-0 center bg-white/95 p-6 text-lg font-semibold" role="alert">
            {{ 'payments.expired-qrcode' | translate }}
          </p>
        }
      </div>
      <img
        #logo
        id="logo-payme"
        hidden
        alt=""
        width="30"
        height="30"
        [src]="logoUrl()"
        (load)="draw()"
        (error)="logoUrl.set(ownIcon)"
      />
    }
    <h3 class="mt-2 mb-1 text-base font-semibold">{{ 'payments.payme-qrcode.payWithPayme' | translate }}</h3>
    <app-pay-steps [steps]="steps" />
  `,
})
export class PaymeOrderQrcodeComponent {
  readonly qrData = input<string>();
  readonly order = input<PlacedOrder>();
  readonly charge = input<PostedCharge>();
  /** The heading is always PayMe's own. */
  readonly title = input<string>();

  private readonly context = inject(AppContext);
  private readonly settingManager = inject(SettingManager);
  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly logo = viewChild<ElementRef<HTMLImageElement>>('logo');

  protected readonly canvasId = `payCodeCanvas${Date.now()}`;
  protected readonly steps = [1, 2, 3].map((step) => `payments.payme-qrcode.guide${step}`);
  protected readonly ownIcon = OWN_ICON;
  protected readonly logoUrl = signal(logoOf(this.context.brand) || logoOf(this.context.store) || OWN_ICON);
  protected readonly isExpired = signal(false);
  protected readonly payme = computed(
    () => this.charge()?.paymentInfo?.['charge'] as PaymeCharge | undefined,
  );
  /** Minutes; 0 for a code that stays good. */
  protected readonly lifetime = computed(
    () =>
      (this.payme()?.effectiveDuration ?? 0) / 60 ||
      Number(this.settingManager.get('paymeQrcodeDurationTime', 10)),
  );

  constructor() {
    afterRenderEffect(() => this.draw());
  }

  protected draw(): void {
    const [canvas, text] = [this.canvas(), this.qrData()];
    if (!canvas || !text) return;
    drawPayCode(canvas.nativeElement, text, this.logo()?.nativeElement, {
      ecc: 'Q',
      minVersion: payCodeVersion(text),
      border: 1,
    });
  }
}

function logoOf(owner: object | null | undefined): string | undefined {
  return (owner as { images?: { logo?: { url?: string } } } | null | undefined)?.images?.logo?.url;
}
