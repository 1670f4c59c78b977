import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GradedItem, NutriGradeService } from './nutri-grade.service';

/** The letter in its colour and the sugar content beside it. */
@Component({
  selector: 'app-nutri-grade-simplified',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (item().nutriGrade; as grade) {
      <div class="flex items-center" [class.small-container]="small()">
        <span
          class="z-1 center rounded-full border border-white font-semibold text-white"
          [class]="small() ? 'small-circle-container size-5 text-xs' : 'circle-container size-7 text-sm'"
          [style.background-color]="color()"
          >{{ grade.grade }}</span
        >
        <span
          class="-ml-2 rounded-sm bg-white/90 pr-1 pl-2.5 text-center text-ink"
          [class]="small() ? 'small-content' : 'content py-0.5'"
        >
          <b
            class="block font-semibold"
            [class]="small() ? 'small-value-container text-[10px]/3' : 'value-container text-xs/3'"
            >{{ grade.value }}%</b
          >
          <span
            class="block"
            [class]="small() ? 'small-description text-[8px]/2' : 'description text-[10px]/3'"
            >{{ 'byod.modules.nutri-grade.sugar' | translate }}</span
          >
        </span>
      </div>
    }
  `,
})
export class NutriGradeSimplifiedComponent {
  readonly item = input.required<GradedItem>();
  readonly mode = input('default');

  protected readonly small = computed(() => this.mode() === 'small');
  protected readonly color = computed(
    () => this.nutriGradeService.getCodedScale(this.item().nutriGrade?.grade ?? '')?.color,
  );

  private readonly nutriGradeService = inject(NutriGradeService);
}
