import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, output } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { Choice } from './choices';

/** Minus, quantity and add mark of an item that can be taken more than once. The mark is no button: its tap is one on the item. */
@Component({
  selector: 'app-choice-count',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'pointer-events-none z-2 flex flex-none items-center' },
  template: `
    @let isEmpty = !choice().quantity && !showsZero();
    <button
      appIconButton="remove_circle_outline"
      class="minus-btn pointer-events-auto size-10 touch-manipulation text-ink-soft transition-[scale,visibility] duration-300"
      size="28"
      [label]="('global.stepper.minus' | translate) + ': ' + (choice().item | i18n: context.userLang)"
      [class]="isEmpty ? 'invisible scale-0' : ''"
      (click)="minus.emit()"
    ></button>
    <span class="min-w-6 text-center text-base font-semibold" aria-live="polite" [class.invisible]="isEmpty">
      <!-- A new element for each figure, so that it pops. -->
      @for (figure of [shown()]; track figure) {
        <span class="block" [class.pop]="figure.hasChanged">{{ prefix() }}{{ figure.quantity }}</span>
      }
    </span>
    <app-icon
      class="mx-1.5 text-primary-ink"
      source="mat"
      size="28"
      [class.opacity-40]="choice().isMaxItemReached"
      [name]="mark()"
    />
  `,
  styles: `
    @layer components {
      .pop {
        animation: pop 0.3s;
      }
    }
    @keyframes pop {
      from {
        scale: var(--pop, 1.8);
      }
    }
  `,
})
export class ChoiceCountComponent {
  readonly choice = input.required<Choice>();
  readonly mark = input('add_circle');
  readonly prefix = input('');
  /** Otherwise minus and quantity come with the first unit. */
  readonly showsZero = input(true);
  readonly minus = output();

  protected readonly context = inject(AppContext);
  protected readonly shown = linkedSignal<number, { quantity: number; hasChanged: boolean }>({
    source: () => this.choice().quantity,
    computation: (quantity, before) =>
      before?.source === quantity ? before.value : { quantity, hasChanged: !!before },
  });
}
