import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BenefitRules } from '../state/benefit-rules';

/** Discount cards, points, unlocked items and promo codes. */
@Component({
  selector: 'app-discount-area',
  imports: [TranslatePipe],
  host: { class: 'block' },
  templateUrl: './discount-area.component.html',
})
export class DiscountAreaComponent {
  protected readonly rules = inject(BenefitRules);
}
