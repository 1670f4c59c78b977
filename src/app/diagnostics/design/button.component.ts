import {
  ChangeDetectionStrategy,
  Component,
  ViewEncapsulation,
  booleanAttribute,
  input,
} from '@angular/core';

/** A native button in one of the design system's looks. */
@Component({
  selector: 'button[kolvexButton]',
  exportAs: 'kolvexButton',
  changeDetection: ChangeDetectionStrategy.OnPush,
  encapsulation: ViewEncapsulation.None,
  host: {
    class: 'kolvex-button',
    '[class]': '"btn-" + btnType()',
    '[class.withIcon]': '!!icon()',
    '[attr.disabled]': 'disabled() ? "" : null',
  },
  template: `
    @if (icon()) {
      <span class="material-symbols-outlined icon" aria-hidden="true">{{ icon() }}</span>
    }
    <span><ng-content /></span>
  `,
  styleUrl: './button.component.scss',
})
export class ButtonComponent {
  readonly btnType = input<'fill' | 'outline' | 'tonal' | 'elevated' | 'text'>('fill');
  readonly icon = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
}
