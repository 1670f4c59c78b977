/*
 * Draws each step as a circle with a title and joins it to the next by a line. `current` alone
 * decides the look: steps up to it are filled, and the current one also gets a ring and
 * `aria-current`. With `current` 1 of four steps, circles 0 and 1 and the lines that leave them
 * are filled. The steps are tracked by index, so the circles stay in the DOM when the list is
 * replaced and their colours can fade. In a container narrower than 16rem the row turns into a
 * column.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../pictures/icon.component';

/**
 * What a circle holds is chosen in this order: `image`, then `icon`, then the dot. An icon without
 * a `source` is taken from the font.
 */
export interface Step {
  /**
   * Shown as given, without translation.
   */
  title: string;
  /** Without one the circle holds a dot. */
  icon?: string | null;
  /** "custom" for a symbol of the sprite file; otherwise the icon font. */
  source?: 'mat' | 'custom';
  /** The address of a drawing in the icon's place; it takes the step's colour. */
  image?: string;
}

/** The steps of an order's way in a row, filled up to the current one. */
@Component({
  selector: 'app-step-row',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block', '[class.ui-dim]': 'dimmed()', '[attr.aria-disabled]': 'dimmed() || null' },
  template: `
    <ol class="flex pt-1">
      @for (step of steps(); track $index) {
        @let isReached = $index <= current();
        <li
          class="relative flex min-w-0 flex-1 flex-col items-center gap-2"
          [attr.aria-current]="$index === current() ? 'step' : null"
        >
          @if (!$last) {
            <span
              class="way absolute top-[17px] left-1/2 h-0.5 w-full transition-colors"
              [class]="isReached ? 'bg-primary' : 'bg-line'"
            ></span>
          }
          <span
            class="relative center size-9 rounded-full border border-primary ring-primary-100 transition-colors"
            [class]="isReached ? 'bg-primary text-on-primary' : 'bg-surface text-primary-ink'"
            [class.ring-4]="$index === current()"
          >
            @if (step.image) {
              <span
                class="size-6 bg-current"
                [style.mask]="'url(' + step.image + ') center / contain no-repeat'"
              ></span>
            } @else if (step.icon) {
              <app-icon size="20" [name]="step.icon" [source]="step.source ?? 'mat'" />
            } @else {
              <span class="size-2 rounded-full bg-current"></span>
            }
          </span>
          <span
            class="max-w-full px-0.5 text-center text-xs font-medium wrap-break-word hyphens-auto"
            [class]="isReached ? 'text-primary-ink' : 'text-ink-soft'"
            [class.many]="steps().length > 4"
            >{{ step.title }}</span
          >
        </li>
      }
    </ol>
  `,
  styles: `
    @layer utilities {
      :host {
        container-type: inline-size;
      }
      /* Five titles share a small phone's width: no word may break. */
      @media (max-width: 599.98px) {
        @container (width >= 16rem) {
          .many {
            padding: 0;
            font-size: 11px;
            letter-spacing: -0.02em;
          }
        }
      }
      /* Large letters: below one another there is room for whole words. */
      @container (width < 16rem) {
        ol {
          flex-direction: column;
          gap: 12px;
        }
        li {
          flex-direction: row;
        }
        .way {
          top: 50%;
          left: 1.125rem;
          width: 2px;
          height: calc(100% + 12px);
        }
      }
    }
  `,
})
export class StepRowComponent {
  /**
   * With more than four steps the titles get the class `many`, which makes them smaller on a phone
   * whose row is still at least 16rem wide. The last step draws no line, having nothing to lead
   * to.
   */
  readonly steps = input.required<readonly Step[]>();
  /** Counted from 0; -1 before the first step. */
  readonly current = input(-1);
  /**
   * Dims the whole row and marks it as disabled. When false, the attribute is left out rather than
   * written as "false".
   */
  readonly dimmed = input(false);
}
