import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { MemberContext } from '../../../core/context/member-context';
import type { StampReward } from '../../../model/member/stamps';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { PlainTextPipe } from '../plain-text.pipe';

/** The reward on a slot of a stamp card. */
@Component({
  selector: 'app-item-dialog',
  imports: [MatDialogClose, PlainTextPipe, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="flex flex-col items-center gap-2 px-6 pt-2 pb-6 text-center text-ink wrap-anywhere">
      <button
        type="button"
        class="icon-button -mr-4 self-end"
        mat-dialog-close
        [aria-label]="'buttons.close' | translate"
      >
        <app-icon source="mat" name="close" [size]="24" />
      </button>
      @if (picture) {
        <img class="mb-2 size-48 rounded-md object-contain" alt="" [src]="picture" />
      }
      <h2 class="text-xl font-semibold">{{ reward | i18n: lang }}</h2>
      <p class="whitespace-pre-line text-ink-soft">{{ reward | i18n: lang : 'desc' | plainText }}</p>
    </div>
  `,
})
export class StampItemDialogComponent {
  protected readonly reward = inject<{ reward: StampReward }>(MAT_DIALOG_DATA).reward.reward;
  protected readonly picture =
    this.reward?.images?.['popup']?.source || this.reward?.images?.['default']?.source;
  protected readonly lang = inject(MemberContext).userLang;
}
