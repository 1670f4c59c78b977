import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Keeps the place of a directory over all brands of a group. */
@Component({
  selector: 'app-group-page',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block h-full bg-surface p-4' },
  template: '<p>group-page works!</p>',
})
export default class DirectoryGroupPageComponent {}
