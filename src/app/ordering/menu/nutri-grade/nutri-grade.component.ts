import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { GradedItem } from './nutri-grade.service';

/** The sugar grade of an item, in the form that its place asks for. */
@Component({
  selector: 'app-nutri-grade',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class NutriGradeComponent {
  readonly item = input<GradedItem | null>();
  readonly type = input<string>();
  /** "small": the compact size of the simplified form. */
  readonly mode = input('default');
}
