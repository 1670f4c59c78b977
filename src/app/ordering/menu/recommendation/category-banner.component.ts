import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Category } from '../../../model/items/category';

/** A category's name and description on its picture. */
@Component({ selector: 'app-category-banner', changeDetection: ChangeDetectionStrategy.OnPush, template: '' })
export class CategoryBannerComponent {
  readonly cat = input<Category | null>();
  /** The guest's language, so that the picture follows it. */
  readonly locale = input<string | null>();
}
