import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NutriGradeService } from './nutri-grade.service';

/** The legend of all grades. Its row in the menu has a fixed height. */
@Component({
  selector: 'app-nutri-grade-color-coded-scale',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="flex items-center gap-3 text-[min(0.75rem,16px)]/[1.33] text-ink-soft">
      <span>{{ 'byod.modules.nutri-grade.title' | translate }}</span>
      <span class="flex overflow-hidden rounded-sm">
        @for (entry of scale; track entry.label) {
          <span
            class="w-[min(1.75rem,36px)] py-0.5 text-center font-semibold text-white"
            [style.background-color]="entry.color"
            >{{ entry.label }}</span
          >
        }
      </span>
    </div>
  `,
})
export class NutriGradeColorCodedScaleComponent {
  protected readonly scale = inject(NutriGradeService).codedScale;
}
