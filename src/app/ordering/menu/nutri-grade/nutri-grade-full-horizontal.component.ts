import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GradedItem, NutriGradeService } from './nutri-grade.service';

/** The whole scale with the item's grade picked out. */
@Component({
  selector: 'app-nutri-grade-full-horizontal',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (item().nutriGrade; as grade) {
      <div
        class="full-horizontal-container inline-block rounded-md border border-line bg-surface p-3"
        [class.full-horizontal-container-selected]="isFirst()"
      >
        <div class="mb-1 text-sm font-semibold">{{ 'byod.modules.nutri-grade.title' | translate }}</div>
        <div class="flex items-center gap-3">
          <div class="flex items-center" [class.container-selected]="isFirst()">
            @for (entry of scale; track entry.label) {
              @if (entry.label === grade.grade) {
                <span
                  class="full-label-container-selected relative z-1 -mx-1 center h-11 w-12 rounded-sm"
                  [style.background-color]="entry.color"
                >
                  <span
                    class="center size-9 rounded-full border-2 border-white text-base font-semibold text-white"
                    [style.background-color]="entry.color"
                    >{{ entry.label }}</span
                  >
                  <span
                    class="absolute top-full h-1.5 w-3 rounded-b-full"
                    [style.background-color]="entry.color"
                  ></span>
                </span>
              } @else {
                <span
                  class="full-label-container center h-8 w-9 text-sm font-semibold text-white first:rounded-l-sm last:rounded-r-sm"
                  [style.background-color]="entry.color"
                  >{{ entry.label }}</span
                >
              }
            }
          </div>
          <div class="rounded-sm border border-line px-2 py-1 text-center">
            <b class="block text-sm font-semibold">{{ grade.value }}%</b>
            <span class="block text-xs text-ink-soft">{{
              'byod.modules.nutri-grade.sugar' | translate
            }}</span>
          </div>
        </div>
      </div>
    }
  `,
  styles: `
    @layer components {
      /* The picked-out first cell stands out to the left. */
      .container-selected {
        padding-left: 4px;
      }
    }
  `,
})
export class NutriGradeFullHorizontalComponent {
  readonly item = input.required<GradedItem>();

  protected readonly scale = inject(NutriGradeService).codedScale;
  protected readonly isFirst = computed(() => this.item().nutriGrade?.grade === this.scale[0].label);
}
