import { Component, DestroyRef, ElementRef, Injector, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { timer } from 'rxjs';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { PromoCodeUnlockItemCardComponent } from '../../checkout-extras/unlock-cards/promo-code-unlock-item-card.component';
import { PromoCodes } from '../state/promo-codes';

const ERROR_SHOWS_FOR = 2500;

/** Shows the code that the guest types, why it was refused, and those that the order has. */
@Component({
  selector: 'app-promo-code-input',
  imports: [PromoCodeUnlockItemCardComponent, fieldParts, screenParts],
  host: { class: 'block' },
  templateUrl: './promo-code-input.component.html',
})
export class PromoCodeInputComponent {
  protected readonly promoCodes = inject(PromoCodes);
  protected readonly promoCodeForm = new FormGroup({ code: this.promoCodes.field });
  /** The error comes with a reset, which leaves the field untouched. */
  protected readonly errorMatcher: ErrorStateMatcher = { isErrorState: () => this.promoCodes.field.invalid };
  protected errorMessage = '';

  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    this.promoCodes.refusals
      .pipe(takeUntilDestroyed())
      .subscribe((reason) => this.showPromoCodeError(reason));
    // The field outlives its view.
    this.destroyRef.onDestroy(() => this.resetCodeValidators());
  }

  protected resetCodeValidators(): void {
    const { field } = this.promoCodes;
    this.errorMessage = '';
    field.clearValidators();
    field.updateValueAndValidity();
  }

  private showPromoCodeError(reason = ''): void {
    const { field } = this.promoCodes;
    this.errorMessage = reason;
    field.setValidators(() => ({ code: true }));
    field.updateValueAndValidity();
    // The field may be the last line in view.
    afterNextRender(() => this.host.querySelector('form')?.scrollIntoView?.({ block: 'nearest' }), {
      injector: this.injector,
    });
    timer(ERROR_SHOWS_FOR)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.resetCodeValidators());
  }
}
