import { Component, inject, input, output } from '@angular/core';
import { finalize } from 'rxjs';
import type { SavedCard } from '../../../model/member/member-records';
import type { PaymentConfig } from '../../../model/order/payment';
import { BaseView } from '../../../ui/bases/base-view';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { type CardChoice, SavedCardsService } from './saved-cards';

const brands: Record<string, { icon: string; name: string } | undefined> = {
  M: { icon: 'ios-payment-mastercard', name: 'Mastercard' },
  V: { icon: 'ios-payment-visa', name: 'Visa' },
};

let count = 0;

/** A member's saved cards, to pay with or to delete. */
@Component({
  selector: 'app-cards-token',
  imports: [screenParts],
  host: { class: 'mb-3 block' },
  template: `
    <div role="radiogroup" [attr.aria-label]="'pay.components.card-token.title' | translate">
      @for (card of cardsTokens(); track card.id) {
        <div class="flex items-center border-b border-line" [class.selected]="isChosen(card)">
          <label class="ui-row ui-choice bg-transparent shadow-none">
            <input type="radio" [name]="group" [checked]="isChosen(card)" (change)="choose(card)" />
            <img class="h-8 object-contain" width="50" [src]="iconOf(card)" [alt]="brandOf(card)" />
            <span class="ui-row-text">
              {{ mask }}{{ card.last4 }}
              @if (card.expireMonth && card.expireYear) {
                <span class="ui-note">
                  {{ 'pay.components.card-token.expire-date' | translate }} {{ card.expireMonth }}/{{
                    card.expireYear
                  }}
                </span>
              }
            </span>
          </label>
          <button
            appIconButton="close"
            class="-mr-2 flex-none text-ink-soft"
            [label]="('buttons.remove' | translate) + ' ' + card.last4"
            size="20"
            (click)="askToDelete(card)"
          ></button>
        </div>
      }
    </div>
    @if (result() !== 'new') {
      <button type="button" class="ui-btn ui-btn-text -ml-3 gap-2 text-sm" (click)="choose('new')">
        <app-icon source="mat" name="add_circle" [size]="20" />
        {{ 'pay.components.stripe-creditcard.use-new-card' | translate }}
      </button>
    }
  `,
})
export class CardsTokenComponent extends BaseView {
  readonly result = input<CardChoice>('new');
  readonly cardsTokens = input<readonly SavedCard[]>([]);
  readonly paymentId = input<PaymentConfig['id']>();
  readonly changeCardOrClickUseNewCard = output<{ savedCard: CardChoice }>();
  readonly deleteSavedCardHandle = output<{ token: SavedCard }>();

  protected readonly group = `saved-cards-${count++}`;
  protected readonly mask = '**** '.repeat(this.context.store?.country === 'PH' ? 3 : 1);

  private readonly savedCards = inject(SavedCardsService);

  protected isChosen(card: SavedCard): boolean {
    const chosen = this.result();
    return chosen !== 'new' && chosen.id === card.id;
  }

  protected iconOf({ brand = '' }: SavedCard): string {
    return `assets/icons/svg/${brands[brand]?.icon ?? 'ios-payment-ccard'}.svg`;
  }

  protected brandOf({ brand = '' }: SavedCard): string {
    return brands[brand]?.name ?? '';
  }

  protected choose(savedCard: CardChoice): void {
    this.changeCardOrClickUseNewCard.emit({ savedCard });
  }

  protected askToDelete(card: SavedCard): void {
    const question = 'pay.components.stripe-creditcard.delete-card';
    this.dialogService.showAlert('', question, (answer) => answer === 'confirm' && this.delete(card), true);
  }

  private delete(token: SavedCard): void {
    this.dialogService.superloading(true);
    this.savedCards
      .delete(token, this.paymentId())
      .pipe(finalize(() => this.dialogService.superloading(false)))
      .subscribe({
        next: () => this.deleteSavedCardHandle.emit({ token }),
        error: (error) => this.dialogService.showError(error),
      });
  }
}
