import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { GradedItem } from './nutri-grade.service';

/** The sugar that a topping adds. */
@Component({
  selector: 'app-nutri-grade-topping',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (item().nutriGrade; as grade) {
      <div class="inline-block rounded-sm border border-line bg-surface px-1.5 text-center text-ink">
        <b class="block text-xs font-semibold">+{{ grade.value }}%</b>
        <span class="block text-[10px]/3">{{ 'byod.modules.nutri-grade.sugar' | translate }}</span>
      </div>
    }
  `,
})
export class NutriGradeToppingComponent {
  readonly item = input.required<GradedItem>();
}
