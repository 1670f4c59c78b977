import { Component } from '@angular/core';
import { TAKEAWAY } from '../../../core/context/directory-context';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { PageBarComponent } from '../page-bar.component';

/** Takeaway by the directory, or dining in by the code on the table. */
@Component({
  selector: 'app-ordering-page',
  imports: [PageBarComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  template: `
    <app-page-bar
      [back]="canBack()"
      [menu]="hasMenu()"
      (backClicked)="routingService.goHome()"
      (menuClicked)="showMenu()"
    />
    <div class="ui-body px-edge">
      <div class="ui-hero">
        <div class="mx-auto grid max-w-panel grid-cols-2 gap-2 pb-4 mobile:grid-cols-1">
          @for (way of ways; track way.title) {
            <button
              type="button"
              class="ui-card flex flex-col items-center gap-4 py-10 text-xl font-semibold"
              (throttleClick)="way.start()"
            >
              <span class="center size-24 rounded-full bg-(--P50) text-brand-ink">
                <app-icon source="mat" [name]="way.icon" [size]="48" />
              </span>
              {{ way.title | translate }}
            </button>
          }
        </div>
      </div>
    </div>
  `,
})
export default class CrmOrderingPageComponent extends BaseCrmPage {
  protected readonly ways = [
    {
      title: 'crm.ordering.takeaway',
      icon: 'local_mall',
      start: () => this.routingService.goDirectory(TAKEAWAY),
    },
    { title: 'crm.ordering.dinein', icon: 'restaurant', start: () => this.routingService.goOrderDinein() },
  ];
}
