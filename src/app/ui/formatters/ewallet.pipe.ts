import { Pipe, PipeTransform, inject } from '@angular/core';
import { EwalletService } from '../../core/member/ewallet.service';
import { NumberDisplayPipe } from './number-display.pipe';
import { withCents } from './number-text';

/** The member's stored credit, such as "$1,250.50", whatever is piped in. Impure: the balance changes with each top-up and order. */
@Pipe({ name: 'ewallet', pure: false })
export class EwalletPipe implements PipeTransform {
  private readonly ewalletService = inject(EwalletService);
  private readonly numberDisplay = inject(NumberDisplayPipe);

  transform(_value?: unknown): string {
    const sign = this.ewalletService.getMemberEwallectCurrencySign() ?? '';
    const balance = this.numberDisplay.transform(this.ewalletService.getDisplayEwalletNumber());
    return sign + withCents(balance, this.ewalletService.getMemberEwallectCurrency());
  }
}
