import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ItemGroup } from '../../../model/items/item';

/** How much to choose of a set's group: "Select 1 - 3 item(s)". */
@Component({
  selector: 'app-group-rule',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'contents' },
  template: `
    @let isStarFirst = kind() === 'section' && !countsWeight();
    @if (!countsWeight() || most() > 0) {
      <span class="ui-tag inline" [class]="isCompleted() ? 'ui-tag-good' : 'ui-tag-bad'">
        @if (isStarFirst && least()) {
          *
        }
        {{
          (group().optional
            ? 'byod.dialogs.combo-dialog.please-select-max'
            : 'byod.dialogs.combo-dialog.please-select'
          ) | translate
        }}<b class="font-bold">&nbsp;{{ range() }}&nbsp;</b
        >{{ 'byod.dialogs.combo-dialog.items' | translate }}
      </span>
    }
    @if (!isStarFirst && least()) {
      <span class="text-xs" [class]="isCompleted() ? 'text-ink-soft' : 'text-bad'">
        * {{ 'byod.dialogs.combo-dialog.require' | translate }}
      </span>
    }
  `,
})
export class GroupRuleComponent {
  readonly group = input.required<ItemGroup>();
  /** A section of the one-page dialog says it in fewer words than a step. */
  readonly kind = input.required<'section' | 'step'>();
  readonly countsWeight = input(false);
  readonly isCompleted = input(false);

  protected readonly least = computed(() =>
    this.countsWeight() ? (this.group().minItemWeighting ?? 0) : this.group().min,
  );
  protected readonly most = computed(() =>
    this.countsWeight() ? (this.group().maxItemWeighting ?? 0) : this.group().max,
  );
  protected readonly range = computed(() => {
    const [least, most] = [this.least(), this.most()];
    const isUpTo = this.kind() === 'section' && this.group().optional && !least;
    return least === most || isUpTo ? `${most}` : `${least}\u00a0-\u00a0${most}`;
  });
}
