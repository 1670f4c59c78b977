import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { IconComponent } from '../pictures/icon.component';

/** A round button that shows one icon. Screen readers hear its label: the key of a text, or the text itself. */
@Component({
  selector: 'button[appIconButton]',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { type: 'button', class: 'icon-button', '[attr.aria-label]': 'text()' },
  // The point of this arrow lies left of the middle.
  template: `<app-icon
    source="mat"
    [class.pl-2]="appIconButton() === 'arrow_back_ios'"
    [name]="appIconButton()"
    [size]="size()"
  />`,
})
export class IconButtonComponent {
  /** The icon's name. */
  readonly appIconButton = input.required<string>();
  readonly label = input.required<string>();
  readonly size = input<number | string>(24);

  protected readonly text = inject(TranslateService).translate(this.label);
}
