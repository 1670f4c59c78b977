import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import type { ItemGroup } from '../../../model/items/item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { GroupRuleComponent } from '../widgets/group-rule.component';

/** The step of one group: a header that stays in view, and the list, which is the content. */
@Component({
  selector: 'app-group-step',
  imports: [GroupRuleComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block px-4' },
  template: `
    <header
      class="sticky top-0 z-10 -mx-4 flex flex-wrap items-center gap-x-2 gap-y-1 bg-surface px-4 py-3"
      [attr.data-count]="isCountCompleted() ? 'met' : 'missing'"
      [attr.data-modifiers]="isModifierCompleted() ? 'complete' : 'missing'"
    >
      <h1 class="flex w-full items-center gap-2 text-lg font-semibold wrap-anywhere">
        {{ group() | i18n: context.userLang }}
        @if (!isModifierCompleted()) {
          <span class="size-2 flex-none rounded-full bg-bad"></span>
        } @else if (isCountCompleted()) {
          <app-icon class="flex-none text-good" source="mat" name="check_circle" size="20" />
        }
      </h1>
      <app-group-rule
        id="step-rule"
        kind="step"
        [group]="group()"
        [countsWeight]="countsWeight()"
        [isCompleted]="isCountCompleted()"
      />
      <span
        class="ml-auto text-xs font-semibold"
        role="status"
        [class]="isCountCompleted() ? 'text-good' : 'text-bad'"
      >
        @if (chosen(); as itemCount) {
          {{ 'byod.dialogs.combo-dialog.selected-items' | translate: { itemCount } }}
        }
      </span>
    </header>
    <ng-content />
  `,
})
export class GroupStepComponent {
  readonly group = input.required<ItemGroup>();
  readonly countsWeight = input(false);
  /** The quantity or the weight chosen so far. */
  readonly chosen = input(0);
  readonly isCountCompleted = input(false);
  readonly isModifierCompleted = input(true);

  protected readonly context = inject(AppContext);
}
