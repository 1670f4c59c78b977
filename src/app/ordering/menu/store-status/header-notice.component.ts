import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../../../ui/widgets/icon.component';

/** A thin coloured bar with one line above the menu. */
@Component({
  selector: 'app-header-notice',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '',
})
export class HeaderNoticeComponent {
  readonly message = input<string | null>('');
  readonly color = input<string | null>();
}
