import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { edition } from '../../../core/config/edition';
import { SanitizePipe } from '../../../ui/formatters/sanitize.pipe';

/** The web's ordering page inside the app. */
@Component({
  selector: 'app-byod-page',
  imports: [SanitizePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block h-full' },
  template: `
    <iframe
      class="block size-full"
      [title]="'crm.ordering.ordering' | translate"
      [src]="address | sanitize"
    ></iframe>
  `,
})
export default class ByodPageComponent {
  protected readonly address = edition.orderingFrame;
}
