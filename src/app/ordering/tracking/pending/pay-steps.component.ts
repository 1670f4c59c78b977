import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Numbered instructions under a code to pay with. */
@Component({
  selector: 'app-pay-steps',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block w-full text-left' },
  template: `
    <ol class="flex flex-col gap-3">
      @for (step of steps(); track step) {
        <li class="flex gap-3">
          <span class="center size-6 flex-none rounded-full bg-sunken text-xs font-semibold">{{
            $index + 1
          }}</span>
          <span class="pt-0.5">{{ step | translate }}</span>
        </li>
      }
    </ol>
  `,
})
export class PayStepsComponent {
  /** Text keys. */
  readonly steps = input.required<string[]>();
}
