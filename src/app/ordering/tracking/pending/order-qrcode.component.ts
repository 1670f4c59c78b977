import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QrCodeComponent } from '../../../ui/widgets/qr/qr-code.component';

@Component({
  selector: 'app-order-qrcode',
  imports: [QrCodeComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-card flex flex-col items-center gap-2 text-center' },
  template: `
    @if (title()) {
      <h2 class="text-lg font-semibold">{{ title() }}</h2>
    }
    @if (qrData(); as text) {
      <app-qr-code [text]="text" [width]="220" [label]="'payments.code-to-pay' | translate" />
    }
  `,
})
export class OrderQrcodeComponent {
  readonly qrData = input<string>();
  readonly title = input<string | undefined>('');
}
