import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { finalize } from 'rxjs';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { type StampCard, type StampReward, type StampSlot, slotsOf } from '../../../model/member/stamps';
import { DateLocalePipe } from '../../../ui/formatters/date-locale.pipe';
import { redrawWithApp } from '../../../ui/services/redraw';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { StampItemDialogComponent } from './stamp-item-dialog.component';

/** One card with its grid of slots. */
@Component({
  selector: 'app-stamp-card',
  imports: [DateLocalePipe, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'ui-card block overflow-hidden p-0 [contain-intrinsic-size:auto_460px] [content-visibility:auto]',
  },
  templateUrl: './stamp-card.component.html',
})
export class StampCardComponent {
  readonly card = input.required<StampCard>();

  protected readonly context = inject(MemberContext);
  protected readonly stampCard = computed(() => slotsOf(this.card()));
  private readonly dialogService = inject(DialogService);
  private isOpen = false;

  constructor() {
    redrawWithApp();
  }

  protected pictureOf({ reward, claimed }: StampSlot): string {
    const name = !reward ? 'stamp' : claimed ? 'rewardRedeemed' : 'rewardPending';
    return this.card().template?.images?.[name]?.source || 'assets/images/got-stamp.png';
  }

  protected showReward(reward: StampReward): void {
    if (this.isOpen) return;
    this.isOpen = true;
    const look = { panelClass: 'stamp-reward-item-dialog', width: '88vw', maxWidth: '360px' };
    this.dialogService
      .openDialog(StampItemDialogComponent, { reward }, { ...look, ariaLabel: reward.reward?.name })
      .afterClosed()
      .pipe(finalize(() => (this.isOpen = false)))
      .subscribe();
  }
}
