import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { AppContext } from '../../core/context/app-context';
import { dialogParts } from '../../core/dialog/dialog-parts';
import type { OrderItem } from '../../model/items/order-item';
import { screenParts } from '../../ui/widgets/screen-parts';

export interface ClearInvalidCartItemInput {
  /** The lines that would go. */
  orderItems?: OrderItem[];
  /** Which stalls of a food court have closed. */
  closures?: string[];
  trigger: string;
}

export interface ClearInvalidCartItemAnswer {
  action: 'yes' | 'no';
}

/** What the dialog says for one kind of change; text keys without a dot are its own. */
interface ChangeTexts {
  headlines: string[];
  reminder?: string;
  goAhead?: string;
  canStay?: boolean;
  /** Names the buttons for tests. */
  testId?: string;
}

const texts: Record<string, ChangeTexts | undefined> = {
  changeTime: {
    headlines: ['not-available-time-selected'],
    reminder: 'items-unavailable-time-remind',
    goAhead: 'change-time',
    canStay: true,
    testId: 'period',
  },
  changeStore: {
    headlines: ['not-available-store-selected'],
    reminder: 'items-unavailable-store-remind',
    goAhead: 'change-store',
    canStay: true,
    testId: 'store',
  },
  changeMode: {
    headlines: ['not-available-mode-selected'],
    reminder: 'items-not-available-mode',
    goAhead: 'buttons.remove',
    canStay: true,
    testId: 'mode',
  },
  changeModeClearAll: {
    headlines: ['change-mode-clear-your-cart', 'want-to-change-mode'],
    goAhead: 'buttons.change',
    canStay: true,
    testId: 'mode',
  },
  checkout: {
    headlines: ['items-not-available'],
    reminder: 'items-unavailable',
    goAhead: 'buttons.remove',
  },
};

/** Asks before a change that would drop lines of the cart. It only answers; its opener changes the cart. */
@Component({
  selector: 'app-clear-invalid-cart-item-confirm-dialog',
  imports: [dialogParts, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h2 mat-dialog-title>{{ key('confirmation') | translate }}</h2>
    <mat-dialog-content>
      @for (closure of input.closures; track closure) {
        <p class="mb-4">{{ closure }}</p>
      }
      @for (headline of texts.headlines; track headline) {
        <p>{{ key(headline) | translate }}</p>
      }
      @if (input.orderItems) {
        <ul class="mt-4 list-disc space-y-1 pl-5 font-semibold">
          @for (item of items; track $index) {
            <li class="break-words">{{ item | i18n: context.userLang }}</li>
          }
        </ul>
      }
      @if (texts.reminder; as reminder) {
        <p class="mt-4">{{ key(reminder) | translate }}</p>
      }
    </mat-dialog-content>
    @if (texts.goAhead; as goAhead) {
      <mat-dialog-actions align="center">
        @if (texts.canStay) {
          <button
            matButton="outlined"
            type="button"
            [attr.data-testid]="testId('cancel')"
            (click)="noClicked()"
          >
            {{ key('stay') | translate }}
          </button>
        }
        <button
          matButton="filled"
          type="button"
          [attr.data-testid]="testId('confirm')"
          (throttleClick)="yesClicked()"
        >
          {{ key(goAhead) | translate }}
        </button>
      </mat-dialog-actions>
    }
  `,
})
export default class ClearInvalidCartItemConfirmDialogComponent {
  protected readonly context = inject(AppContext);
  protected readonly input = inject<ClearInvalidCartItemInput>(MAT_DIALOG_DATA);
  private readonly dialog =
    inject<MatDialogRef<ClearInvalidCartItemConfirmDialogComponent, ClearInvalidCartItemAnswer>>(
      MatDialogRef,
    );

  protected readonly texts = texts[this.input.trigger] ?? { headlines: ['items-not-available'] };
  /** Of a set only the first group is listed. */
  protected readonly items = (this.input.orderItems ?? []).flatMap((line) => line.groups[0]?.items ?? []);

  yesClicked(): void {
    this.dialog.close({ action: 'yes' });
  }

  noClicked(): void {
    this.dialog.close({ action: 'no' });
  }

  protected key(name: string): string {
    return name.includes('.') ? name : `byod.dialogs.clear-invalid-cart-item-confirm-dialog.${name}`;
  }

  protected testId(action: 'cancel' | 'confirm'): string | null {
    return this.texts.testId ? `${action}-clear-invalid-${this.texts.testId}-item-button` : null;
  }
}
