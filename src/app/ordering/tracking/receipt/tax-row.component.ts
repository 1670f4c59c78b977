import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';

/** One tax under the figure that it belongs to. */
@Component({
  selector: 'app-tax-row',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'tax-amount flex items-center gap-2 pb-1 pl-2 text-xs text-ink-soft' },
  template: `<app-icon source="mat" name="circle" size="4" /><span><ng-content /></span>`,
})
export class TaxRowComponent {}
