import { Component, computed, inject, input } from '@angular/core';
import { EwalletService } from '../../core/member/ewallet.service';
import { withCents } from '../../ui/formatters/number-text';

/** An amount in the wallet's currency, as large as the text around it. */
@Component({
  selector: 'app-wallet-amount',
  host: { class: 'whitespace-nowrap' },
  template: `<span class="text-[max(0.6em,12px)] font-normal text-ink-soft">{{
      wallet.getMemberEwallectCurrency()
    }}</span>
    {{ wallet.getMemberEwallectCurrencySign() }}{{ spaced() ? ' ' : '' }}{{ amount() }}`,
})
export class WalletAmountComponent {
  readonly value = input<number | string | null>();
  readonly spaced = input(false);

  protected readonly wallet = inject(EwalletService);
  protected readonly amount = computed(() =>
    withCents(`${this.value() ?? ''}`, this.wallet.getMemberEwallectCurrency()),
  );
}
