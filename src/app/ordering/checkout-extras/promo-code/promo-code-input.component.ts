import {
  Component,
  DestroyRef,
  ElementRef,
  type OnChanges,
  afterNextRender,
  inject,
  input,
  output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, finalize, take, timer } from 'rxjs';
import { CartService } from '../../../engine/cart/cart.service';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { CalculatedOrder } from '../../../model/order/order-records';
import { TidyDirective } from '../../../ui/behaviours/tidy.directive';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { PromoCodeUnlockItemCardComponent } from '../unlock-cards/promo-code-unlock-item-card.component';
import { type AppliedPromo, judgePromos, withHeldCodes } from './applied-promos';

const ERROR_SHOWS_FOR = 2500;

interface Validity {
  valid?: boolean;
  discountId?: number | string;
}

/** Takes promo codes, and corrects the calculation's list of codes before the checkout takes it over. */
@Component({
  selector: 'app-promo-code-input',
  imports: [
    IconComponent,
    MatError,
    MatFormField,
    MatInput,
    PromoCodeUnlockItemCardComponent,
    ReactiveFormsModule,
    TidyDirective,
    TranslatePipe,
  ],
  host: { class: 'block' },
  templateUrl: './promo-code-input.component.html',
})
export class PromoCodeInputComponent extends BaseOrderComponent implements OnChanges {
  readonly $calculateSubject = input.required<Observable<CalculatedOrder | undefined>>();
  /** The code that the checkout has not yet had judged. */
  readonly currentPromoCode = input('');
  readonly promoCodeSubmit = output<string>();
  readonly promoCodeRemoveClicked = output<string>();

  override readonly cartService = inject(CartService);

  protected readonly field = new FormControl('', { nonNullable: true });
  protected readonly promoCodeForm = new FormGroup({ code: this.field });
  /** The error comes with a reset, which leaves the field untouched. */
  protected readonly errorMatcher: ErrorStateMatcher = { isErrorState: () => this.field.invalid };
  protected errorMessage = '';
  protected isValidating = false;

  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly multiPromoCode = !!this.settingManager.get('isMultiPromoCode', false);
  private readonly useValidityFlow = this.context.crm?.type !== 'como';
  private appliedPromos: AppliedPromo[] = [];
  /** From its acceptance until the next result. */
  private awaitedCode = '';
  /** It may stay in the field, and keeps nobody from ordering. */
  private refusedCode = '';
  /** What the dishes came to when the calculation refused it: with more of them it may count. */
  private refusedAt = Infinity;

  /** Only a result empties the field: a code that was not taken stays, to be corrected or tried again. */
  ngOnChanges(): void {
    if (this.currentPromoCode()) this.field.setValue(this.currentPromoCode());
  }

  handleCodeSubmit(): void {
    const code = this.field.value.trim();
    if (!code || this.field.disabled || this.isValidating) return;
    const plain = (text: string | null) => text?.trim().toLowerCase();
    if (this.heldCodes().map(plain).includes(plain(code))) {
      this.field.reset();
      this.dialogService.showToast(this.t.instant('byod.pages.checkout-page.discount-code-already-applied'));
      return;
    }
    this.field.disable();
    if (this.useValidityFlow) this.validatePromoCode(code);
    else this.doEmit({ code });
  }

  /** For whoever goes on without "Apply". True when the order has to wait for what becomes of the code, also of an `unjudged` one. */
  submitTyped(unjudged = ''): boolean {
    const code = this.field.value.trim();
    const isRefused = code === this.refusedCode && this.total <= this.refusedAt;
    const isNew = !!code && (!isRefused || code === unjudged);
    if (isNew) this.handleCodeSubmit();
    return isNew || this.isValidating;
  }

  handleCodeRemoved(code: string): void {
    this.appliedPromos = this.appliedPromos.filter((promo) => promo.code !== code);
    this.promoCodeRemoveClicked.emit(code);
    this.listenCalculateResultAndModifyPromoResponse();
  }

  /** Takes the next result for the judgment of the codes. */
  listenCalculateResultAndModifyPromoResponse(): void {
    this.$calculateSubject()
      .pipe(take(1), takeUntilDestroyed(this.destroyRef))
      .subscribe((result) => {
        if (result) this.reconcile(result);
        if (this.awaitedCode) this.settleField(!!result);
      });
  }

  protected heldCodes(): string[] {
    const { promoCodes, promoCode } = this.orderManager;
    return promoCode ? [...promoCodes, promoCode] : promoCodes;
  }

  protected resetCodeValidators(): void {
    this.errorMessage = '';
    this.field.clearValidators();
    this.field.updateValueAndValidity();
  }

  private get total(): number {
    return this.orderManager.order?.total ?? 0;
  }

  private noteRefusal(code: string, at = Infinity): void {
    this.refusedCode = code;
    this.refusedAt = at;
  }

  private validatePromoCode(code: string): void {
    const { court } = this.context;
    const query = {
      storeId: this.orderContext.storeId,
      code,
      ...(court && { ptype: 'Court', pid: court.id }),
    };
    this.isValidating = true;
    this.dataService
      .get<Validity | null>('/api/v1/coupon/validity.json', query)
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => (this.isValidating = false)),
      )
      .subscribe({
        next: (validity) => {
          if (!validity?.valid) {
            this.noteRefusal(code);
            this.field.enable();
            return this.showPromoCodeError();
          }
          const { discountId } = validity;
          if (discountId) this.cartService.saveCouponSetKeyMap(code, discountId);
          this.doEmit({ code, discountId });
        },
        error: (error: unknown) => {
          // Without a line the order can't go out either, and the next tap tries both again.
          if ((error as { status?: number }).status) this.noteRefusal(code);
          this.field.enable();
          this.dialogService.showError(error);
        },
      });
  }

  private doEmit(promo: AppliedPromo): void {
    this.appliedPromos.push(promo);
    this.awaitedCode = promo.code;
    this.promoCodeSubmit.emit(promo.code);
    this.listenCalculateResultAndModifyPromoResponse();
  }

  /** Writes into the result itself: the checkout copies its codes right after. */
  private reconcile(result: CalculatedOrder): void {
    const promos = withHeldCodes(this.appliedPromos, this.heldCodes());
    const { survivors, failure } = judgePromos(promos, result, this.multiPromoCode);
    this.appliedPromos = survivors;
    if (failure) this.showPromoCodeError(failure.failedReason);
    const codes = survivors.map(({ code }) => code);
    if (this.multiPromoCode) result.promoCodes = codes;
    else result.promoCode = codes.at(0);
  }

  private showPromoCodeError(reason = ''): void {
    this.errorMessage = reason;
    this.field.setValidators(() => ({ code: true }));
    this.field.updateValueAndValidity();
    // The field may be the last line in view.
    afterNextRender(() => this.host.querySelector('form')?.scrollIntoView?.({ block: 'nearest' }), {
      injector: this.injector,
    });
    timer(ERROR_SHOWS_FOR)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.resetCodeValidators());
  }

  private settleField(isJudged: boolean): void {
    const isTaken = isJudged && this.appliedPromos.some(({ code }) => code === this.awaitedCode);
    this.noteRefusal(isTaken ? '' : this.awaitedCode, this.total);
    this.field.reset({ value: this.refusedCode, disabled: false });
    this.awaitedCode = '';
  }
}
