import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UpsellStripComponent } from '../../cart/upsell-strip.component';
import { Recommendations } from '../edits/recommendations';

/** What the store suggests to a guest who is still waiting for a table. */
@Component({
  selector: 'app-recommendation-strip',
  imports: [TranslatePipe, UpsellStripComponent],
  host: { class: 'block' },
  template: `
    @if (offer.suggestions; as suggestions) {
      <h2 class="ui-heading">{{ 'byod.components.cart.suggest' | translate }}</h2>
      <app-upsell-strip
        class="-mx-2"
        [items]="suggestions.items"
        [canAdd]="false"
        (picked)="offer.itemClicked(suggestions, $event)"
      />
    }
  `,
})
export class RecommendationStripComponent {
  protected readonly offer = inject(Recommendations);
}
