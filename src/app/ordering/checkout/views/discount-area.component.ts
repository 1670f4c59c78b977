import { Component, inject } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import { PhDiscountCardComponent } from '../../checkout-extras/ph-discount/ph-discount-card.component';
import { PayWithPointComponent } from '../../checkout-extras/points/pay-with-point.component';
import { AppliedBenefitComponent } from '../../checkout-extras/unlock-cards/applied-benefit.component';
import { BenefitsUnlockCategoryCardComponent } from '../../checkout-extras/unlock-cards/benefits-unlock-category-card.component';
import { BenefitsUnlockItemCardComponent } from '../../checkout-extras/unlock-cards/benefits-unlock-item-card.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { Benefits } from '../calculation/benefits';
import { BenefitRules } from '../state/benefit-rules';
import { CheckoutState } from '../state/checkout-state';
import { PromoCodeInputComponent } from './promo-code-input.component';

/** Discount cards, points, coupons, unlocked items and promo codes. */
@Component({
  selector: 'app-discount-area',
  imports: [
    AppliedBenefitComponent,
    BenefitsUnlockCategoryCardComponent,
    BenefitsUnlockItemCardComponent,
    PayWithPointComponent,
    PhDiscountCardComponent,
    PromoCodeInputComponent,
    screenParts,
  ],
  // Where nothing is offered, the heading would stand alone.
  host: { class: 'block not-has-[.ui-card:not(:empty)]:hidden' },
  templateUrl: './discount-area.component.html',
})
export class DiscountAreaComponent {
  protected readonly context = inject(AppContext);
  protected readonly state = inject(CheckoutState);
  protected readonly rules = inject(BenefitRules);
  protected readonly benefits = inject(Benefits);
  protected readonly phDiscountCardService = inject(PhDiscountCardService);
}
