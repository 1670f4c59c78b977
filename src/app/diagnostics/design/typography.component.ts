import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

const TYPES = ['display', 'heading', 'title', 'label', 'body'] as const;
const SIZES = ['large', 'medium', 'small'] as const;

export type TextType = (typeof TYPES)[number];
export type TextSize = (typeof SIZES)[number];

/** Gives a text element one of the design system's styles. */
@Component({
  selector:
    'h1[kolvexTypography], h2[kolvexTypography], h3[kolvexTypography], p[kolvexTypography], div[kolvexTypography], span[kolvexTypography]',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'classes()' },
  template: '<ng-content />',
  styleUrl: './typography.component.scss',
})
export class TypographyStyleComponent {
  readonly type = input<TextType>('label');
  readonly size = input<TextSize>('medium');

  protected readonly classes = computed(() => [
    ...(TYPES.includes(this.type()) ? [`text-${this.type()}`] : []),
    ...(SIZES.includes(this.size()) ? [`text-${this.size()}`] : []),
  ]);
}

/** Picks the element that fits a text style. */
@Component({
  selector: 'kolvex-typography',
  imports: [NgTemplateOutlet, TypographyStyleComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    <ng-template #text><ng-content /></ng-template>
    @switch (type()) {
      @case ('display') {
        <h1 kolvexTypography type="display" [size]="size()"><ng-container [ngTemplateOutlet]="text" /></h1>
      }
      @case ('heading') {
        <h2 kolvexTypography type="heading" [size]="size()"><ng-container [ngTemplateOutlet]="text" /></h2>
      }
      @case ('title') {
        <h3 kolvexTypography type="title" [size]="size()"><ng-container [ngTemplateOutlet]="text" /></h3>
      }
      @case ('label') {
        <span kolvexTypography type="label" [size]="size()"><ng-container [ngTemplateOutlet]="text" /></span>
      }
      @case ('body') {
        <div kolvexTypography type="body" [size]="size()"><ng-container [ngTemplateOutlet]="text" /></div>
      }
    }
  `,
})
export class TypographyComponent {
  readonly type = input<TextType>('label');
  readonly size = input<TextSize>('medium');
}
