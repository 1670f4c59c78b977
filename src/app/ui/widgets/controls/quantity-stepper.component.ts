import { ChangeDetectionStrategy, Component, input, linkedSignal, output } from '@angular/core';
import type { OutputEmitterRef } from '@angular/core';
import { screenParts } from '../screen-parts';

/** Minus, a figure and plus. Who uses it keeps the figure; its taps don't reach the row around it. */
@Component({
  selector: 'app-quantity-stepper',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A button at its limit is not `disabled`: it would drop the keyboard's focus.
  template: `
    <button
      type="button"
      class="border border-line bg-surface"
      [attr.aria-label]="'global.stepper.minus' | translate"
      [attr.aria-disabled]="!canMinus() || null"
      (click)="step($event, canMinus(), minus)"
    >
      <app-icon source="mat" name="remove" size="20" />
    </button>
    <span class="min-w-7 text-center text-base font-semibold" aria-live="polite">
      <!-- A new element for each figure, so that it moves in. -->
      @for (figure of [shown()]; track figure) {
        <span class="block" [class]="figure.motion">{{ text() ?? figure.value }}</span>
      }
    </span>
    <button
      type="button"
      class="bg-primary text-on-primary"
      [attr.aria-label]="'global.stepper.plus' | translate"
      [attr.aria-disabled]="!canPlus() || null"
      (click)="step($event, canPlus(), plus)"
    >
      <app-icon source="mat" size="20" [name]="plusIcon()" />
    </button>
  `,
  styles: `
    @layer components {
      :host {
        display: inline-flex;
        flex: none;
        align-items: center;
        gap: 4px;
      }
      button {
        position: relative;
        display: grid;
        place-items: center;
        width: 32px;
        height: 32px;
        border-radius: 50%;
        touch-action: manipulation;
      }
      button::after {
        position: absolute;
        inset: calc(50% - 22px);
        content: '';
      }
      button[aria-disabled] {
        opacity: 0.4;
      }
      .rise {
        --from: -50%;
        animation: settle 0.3s ease-in-out;
      }
      .fall {
        --from: 50%;
        animation: settle 0.3s ease-in-out;
      }
    }
    @keyframes settle {
      from {
        opacity: 0.5;
        translate: 0 var(--from);
      }
    }
  `,
})
export class QuantityStepperComponent {
  readonly value = input.required<number>();
  /** Stands in the place of the figure, such as what it is worth. */
  readonly text = input<string>();
  readonly canMinus = input(true);
  readonly canPlus = input(true);
  readonly plusIcon = input('add');
  readonly minus = output<MouseEvent>();
  readonly plus = output<MouseEvent>();

  protected readonly shown = linkedSignal<number, { value: number; motion: string }>({
    source: this.value,
    computation: (value, before) => ({
      value,
      motion: !before ? '' : value > before.source ? 'rise' : 'fall',
    }),
  });

  protected step(event: MouseEvent, isAllowed: boolean, direction: OutputEmitterRef<MouseEvent>): void {
    event.stopPropagation();
    if (isAllowed) direction.emit(event);
  }
}
