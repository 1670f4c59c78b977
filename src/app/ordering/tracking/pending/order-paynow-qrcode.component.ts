import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterRenderEffect,
  input,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { drawPayCode } from './pay-code';
import { PayStepsComponent } from './pay-steps.component';

@Component({
  selector: 'app-order-paynow-qrcode',
  imports: [PayStepsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-card flex flex-col items-center gap-4' },
  template: `
    @if (title()) {
      <h2 class="text-center text-lg font-semibold">{{ title() }}</h2>
    }
    @if (qrData()) {
      <canvas
        #canvas
        class="size-55"
        role="img"
        [attr.id]="qrcodeElId()"
        [attr.aria-label]="'payments.code-to-pay' | translate"
      ></canvas>
      @if (qrCodeLogo()) {
        <img #logo hidden alt="" [src]="qrCodeLogo()" (load)="draw()" />
      }
    }
    <app-pay-steps [steps]="steps" />
  `,
})
export class OrderPaynowQrcodeComponent {
  readonly qrData = input<string>();
  readonly title = input('');
  readonly qrcodeElId = input<string>();
  readonly qrCodeLogo = input<string>();

  protected readonly steps = ['one', 'two', 'three'].map(
    (step) => `pay.components.dbsmax.paynow-qrcode-component.step-${step}`,
  );
  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly logo = viewChild<ElementRef<HTMLImageElement>>('logo');

  constructor() {
    afterRenderEffect(() => this.draw());
  }

  protected draw(): void {
    const [canvas, text] = [this.canvas(), this.qrData()];
    if (canvas && text) drawPayCode(canvas.nativeElement, text, this.logo()?.nativeElement);
  }
}
