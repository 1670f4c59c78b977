import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DirectoryContext } from '../core/context/directory-context';
import { DirectoryContextManager } from './directory-context-manager';
import { DirectoryService } from './directory.service';
import { TimeQuestion } from '../engine/flow/time-question';

/** From a chosen store to its menu. An order for later first gets its time. A field of its screen. */
export class OpenMenu {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly directoryService = inject(DirectoryService);
  private readonly timeQuestion = inject(TimeQuestion);

  /**
   * With `isTimeChosen` the guest has said when, and is only asked for what is missing, if `isWanted` still says so by then. False when they
   * stay.
   */
  async open(isTimeChosen: boolean, isWanted?: () => boolean): Promise<boolean> {
    const { tempState, state, changeLocationMode } = this.directoryContext;
    const isSaid = isTimeChosen || !!changeLocationMode;
    // That of an earlier order is no more than a proposal.
    const isLater = !tempState.asap && (isSaid || !!(tempState.scheduleTime ?? state?.scheduleTime));
    if (!isLater) this.directoryContextManager.setSchedule(true);
    if (!isLater || (isSaid && tempState.scheduleTime))
      return this.directoryService.confirmAndNavigateToStartOrder();
    await firstValueFrom(this.timeQuestion.ask(isWanted).afterClosed(), { defaultValue: undefined });
    return false;
  }
}
