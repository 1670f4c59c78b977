import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { SubBarComponent } from '../../../ui/widgets/frame/sub-bar.component';

/** The frame of a small dialog whose route is `floating`. On phones the modal covers its own backdrop, so this one takes the tap. */
@Component({
  selector: 'app-floating-box',
  imports: [SubBarComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'center h-full p-6 text-start tablet:p-0 desktop:p-0',
    '(click)': 'tapped($event)',
  },
  template: `
    <div class="max-h-full w-full max-w-90 overflow-auto rounded-lg bg-surface shadow-float">
      <app-sub-bar class="pl-5" customCloseLogic [back]="false" (closed)="closed.emit()">
        <h1 left class="text-base/tight font-semibold">{{ heading() }}</h1>
      </app-sub-bar>
      <div class="px-5 pb-5"><ng-content /></div>
    </div>
  `,
})
export class FloatingBoxComponent {
  readonly heading = input.required<string>();
  readonly closed = output();

  protected tapped({ target, currentTarget }: Event): void {
    if (target === currentTarget) this.closed.emit();
  }
}
