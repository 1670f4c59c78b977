import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { screenParts } from '../../ui/widgets/screen-parts';

export type RedeemDone = (isSuccess?: boolean) => void;

export interface RedeemTipsData {
  title?: string;
  message: string;
  cancelText?: string;
  useText?: string;
  /** Runs the redemption and tells how it has ended. */
  redeemClickCallback?: (done: RedeemDone) => void;
  /** The older look; it also stays open after a failure. */
  isClassic?: boolean;
}

/** Asks before points are spent, and says when they have been. */
@Component({
  selector: 'app-redeem-tips',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="flex flex-col items-center gap-4 p-6 text-center">
      @if (data.title) {
        <h2 class="text-lg font-semibold">{{ data.title }}</h2>
      }
      <span class="relative center size-20 rounded-full bg-primary-50 text-brand-ink">
        <app-icon source="mat" [name]="isRedeemSuccess() ? 'redeem' : 'card_giftcard'" [size]="44" />
        @if (isRedeemSuccess() && data.isClassic) {
          <span class="absolute right-0 bottom-0 center size-6 rounded-full bg-good text-white">
            <app-icon source="mat" name="check" [size]="16" />
          </span>
        }
      </span>
      <p class="text-base text-ink" role="status">
        {{ isRedeemSuccess() ? ('crm.reward.redeem-success' | translate) : data.message }}
      </p>
      <div class="ui-actions w-full">
        @if (data.cancelText && !isRedeemSuccess()) {
          <button type="button" class="ui-btn ui-btn-secondary" (click)="dismiss()">
            {{ data.cancelText }}
          </button>
        }
        <!-- One button for both states, so that the keyboard's focus stays. -->
        @if (data.useText || isRedeemSuccess()) {
          <button
            type="button"
            class="ui-btn ui-btn-primary"
            (click)="isRedeemSuccess() ? dismiss() : useClicked()"
          >
            {{ isRedeemSuccess() ? ('buttons.done' | translate) : data.useText }}
          </button>
        }
      </div>
    </div>
  `,
})
export class RedeemTipsComponent {
  protected readonly data = inject<RedeemTipsData>(MAT_DIALOG_DATA);
  protected readonly isRedeemSuccess = signal(false);
  private readonly dialog = inject(MatDialogRef);
  private isCalling = false;

  protected useClicked(): void {
    if (this.isCalling) return;
    this.isCalling = true;
    this.data.redeemClickCallback?.((isSuccess) => {
      this.isCalling = false;
      if (isSuccess) this.isRedeemSuccess.set(true);
      else if (!this.data.isClassic) this.dismiss();
    });
  }

  protected dismiss(): void {
    this.dialog.close();
  }
}
