import { Clipboard } from '@angular/cdk/clipboard';
import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import type { PostedAnswer } from '../../../model/order/payment';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { copyText } from '../share/take-along';
import { EverySecond } from './every-second';

/** Ten minutes, less the second that has begun. */
const SECONDS = 599;

/** What a guest needs for a transfer to a virtual account. */
@Component({
  selector: 'app-xendit-detail',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-card flex flex-col gap-2' },
  template: `
    <p class="text-center text-2xl font-semibold">
      @let order = postOrderJson()?.data;
      {{ order?.chargeAmount || order?.grandTotal | priceDisplay: true : context }}
    </p>
    <p class="min-h-5 text-center text-ink-soft tabular-nums" role="timer">
      @if (secondsLeft()) {
        {{ 'payments.time-countdown' | translate }} {{ 'payments.order-countdown' | translate: left() }}
      }
    </p>
    <div class="mt-2 flex items-center gap-3 rounded-md bg-sunken p-3">
      <p class="min-w-0 flex-1">
        <span class="ui-note block">{{ 'payments.account-number' | translate }}</span>
        <span class="text-xl font-semibold break-all select-all">{{ accountNumber() }}</span>
      </p>
      <button type="button" class="ui-btn ui-btn-secondary ui-btn-small" (click)="copy()">copy</button>
    </div>
  `,
})
export class XenditDetailComponent implements OnInit {
  readonly postOrderJson = input<PostedAnswer | null>();

  protected readonly context = inject(AppContext);
  protected readonly secondsLeft = signal(SECONDS);
  protected readonly left = computed(() => ({
    minutes: Math.floor(this.secondsLeft() / 60),
    seconds: this.secondsLeft() % 60,
  }));
  protected readonly accountNumber = computed(() =>
    String(this.postOrderJson()?.charge?.paymentInfo?.['accountNumber'] ?? ''),
  );

  private readonly clipboard = inject(Clipboard);
  private readonly dialogService = inject(DialogService);
  private readonly clock = new EverySecond();

  ngOnInit(): void {
    this.clock.start((passed) => {
      this.secondsLeft.set(Math.max(0, SECONDS - passed));
      if (this.secondsLeft()) return;
      this.clock.stop();
      this.dialogService.showAlert('payments.order-time-out', 'payments.time-out-message');
    });
  }

  /** Unwarned, the guest would paste whatever was on the clipboard into a transfer. */
  protected async copy(): Promise<void> {
    if (!(await copyText(this.accountNumber(), this.clipboard)))
      this.dialogService.showToast('global.copy-failed');
  }
}
