import { Component, inject } from '@angular/core';
import { DirectoryContext } from '../../../core/context/directory-context';

/** Shows nothing: the time is chosen in the directory's dialog. */
@Component({ selector: 'app-select-time-dialog', template: '' })
export default class SelectTimeDialogComponent {
  private readonly directoryContext = inject(DirectoryContext);

  getSelectedTime(): string | null | undefined {
    return this.directoryContext.state?.humanScheduleTime;
  }
}
