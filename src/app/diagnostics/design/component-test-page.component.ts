import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ButtonComponent } from './button.component';
import { TypographyComponent } from './typography.component';

@Component({
  selector: 'app-component-test-page',
  imports: [ButtonComponent, TypographyComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <main class="min-h-dvh bg-white px-(--st-spacing-500) py-(--st-spacing-300)">
      <kolvex-typography type="heading" size="medium">Button</kolvex-typography>
      <div class="mt-3 flex gap-(--st-spacing-100)">
        <button kolvexButton type="button">Fill</button>
        <button kolvexButton type="button" btnType="outline">Outline</button>
        <button kolvexButton type="button" btnType="text">Text</button>
        <button kolvexButton type="button" btnType="tonal">Tonal</button>
      </div>
    </main>
  `,
  styleUrl: './component-test-page.component.scss',
})
export class ComponentTestPageComponent {}
