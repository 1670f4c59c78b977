import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ItemGroup } from '../../../model/items/item';

/** Names what comes with a set without being chosen. A button may follow as content. */
@Component({
  selector: 'app-served-with',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex min-h-12 flex-none items-center gap-2 border-t border-line px-4 py-2' },
  template: `
    <span class="ui-tag ui-tag-good flex-none">{{
      'byod.dialogs.combo-dialog.served-with' | translate
    }}</span>
    <span class="min-w-0 flex-1 wrap-anywhere">{{ names() }}</span>
    <ng-content />
  `,
})
export class ServedWithComponent {
  readonly groups = input.required<readonly ItemGroup[]>();

  protected names(): string {
    return this.groups()
      .map(({ items }) => items.map((item) => item.lookup('name')).join(', '))
      .join(',');
  }
}
