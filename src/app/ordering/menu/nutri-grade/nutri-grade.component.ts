import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { GradedItem } from './nutri-grade.service';
import { NutriGradeColorCodedScaleComponent } from './nutri-grade-color-coded-scale.component';
import { NutriGradeFullHorizontalComponent } from './nutri-grade-full-horizontal.component';
import { NutriGradeSimplifiedComponent } from './nutri-grade-simplified.component';
import { NutriGradeToppingComponent } from './nutri-grade-topping.component';

/** The sugar grade of an item in the form that its place asks for, or the legend of all grades. */
@Component({
  selector: 'app-nutri-grade',
  imports: [
    NutriGradeColorCodedScaleComponent,
    NutriGradeFullHorizontalComponent,
    NutriGradeSimplifiedComponent,
    NutriGradeToppingComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (type() === 'color-coded-scale') {
      <app-nutri-grade-color-coded-scale />
    } @else if (item(); as item) {
      @if (item.nutriGrade) {
        @switch (type()) {
          @case ('simplified') {
            <app-nutri-grade-simplified [item]="item" [mode]="mode()" />
          }
          @case ('full-horizontal') {
            @defer (on immediate) {
              <app-nutri-grade-full-horizontal [item]="item" />
            }
          }
          @case ('topping') {
            @defer (on immediate) {
              <app-nutri-grade-topping [item]="item" />
            }
          }
        }
      }
    }
  `,
})
export class NutriGradeComponent {
  readonly item = input<GradedItem | null>();
  /** "simplified", "full-horizontal", "topping" or "color-coded-scale". */
  readonly type = input<string>();
  /** "small": the compact size of the simplified form. */
  readonly mode = input('default');
}
