import {
  Component,
  DestroyRef,
  type ElementRef,
  type OnChanges,
  type SimpleChanges,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MemberContext } from '../../../core/context/member-context';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import { numberText } from '../../../ui/formatters/number-text';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { QuantityStepperComponent } from '../../../ui/widgets/controls/quantity-stepper.component';
import { type PointTerms, floorToStep, moneyOf, pointRules, stepped } from './point-steps';

/** Lets a member pay a part of the order with points. The checkout keeps whether it is open and confirmed. */
@Component({
  selector: 'app-pay-with-point',
  imports: [QuantityStepperComponent, screenParts],
  host: { class: 'block' },
  templateUrl: './pay-with-point.component.html',
  styleUrl: '../../../payment/framework/methods/unfold.css',
})
export class PayWithPointComponent extends BaseOrderComponent implements OnChanges {
  readonly usablePoints = input(0);
  /** The most that this order takes. */
  readonly maxUsablePoints = input<number | null | undefined>(0);
  /** What the backend has used, and what that is worth. */
  readonly redeemedPoints = input(0);
  readonly redeemedAmount = input<number | undefined>(0);
  readonly grandTotal = input<number | undefined>(0);
  readonly confirmed = input(false);
  readonly expanded = input(false);
  /** The order can't go out before the choice is confirmed or removed. */
  readonly awaited = input(false);
  /** 0 ends the redemption. */
  readonly confirmRedeemPoint = output<number>();
  readonly confirmChanged = output<boolean>();
  readonly expandChanged = output<boolean>();
  /** Whether what is chosen can be confirmed. */
  readonly choiceChanged = output<boolean>();

  private readonly memberContext = inject(MemberContext);
  private readonly orderFlowManager = inject(OrderFlowManager);
  private readonly destroyRef = inject(DestroyRef);

  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');

  protected readonly rules = pointRules(this.memberContext.membership as PointTerms | null, this.context.crm);
  protected readonly moneyRatio = 1;
  protected redeemPoint = 0;
  protected reconfirmNeeded = false;
  /** Closing the panel would lose a choice, or hide points that are being used: it asks first. */
  private isDirty = false;
  /** The checkout holds points of ours, even if the calculation that was to show them has failed. */
  private hasHandedOver = false;

  protected get redeemAmount(): number {
    return Math.min(moneyOf(this.redeemPoint, this.rules) * this.moneyRatio, this.grandTotal() ?? 0);
  }

  protected get balance(): number {
    return this.usablePoints() - (this.confirmed() ? this.redeemedPoints() : 0);
  }

  protected get orderMaximum(): number {
    return floorToStep(Math.min(this.usablePoints(), this.roundedMaximum), this.rules);
  }

  protected get isValidChoice(): boolean {
    return this.redeemPoint >= this.rules.redeemPointMin && this.redeemPoint <= this.roundedMaximum;
  }

  private get roundedMaximum(): number {
    return floorToStep(this.maxUsablePoints() ?? 0, this.rules);
  }

  ngOnChanges({ maxUsablePoints, redeemedPoints }: SimpleChanges): void {
    this.hasHandedOver ||= this.confirmed();
    // The result that lowers the maximum lowers the redeemed points too.
    const before = redeemedPoints ? Number(redeemedPoints.previousValue ?? 0) : this.redeemedPoints();
    if (maxUsablePoints?.currentValue && before > this.roundedMaximum) this.askAgain();
  }

  showRedeemAdjuster(): void {
    if (this.memberContext.isLimitedMember()) return this.orderFlowManager.displayFillProfileAlert();
    if (this.confirmed()) return;
    if (this.expanded()) return this.isDirty ? this.deleteRedeemedPoint() : this.close();
    this.choose(Math.min(this.roundedMaximum, this.usablePoints()));
    this.isDirty = false;
    this.expandChanged.emit(true);
  }

  deleteRedeemedPoint(): void {
    this.dialogService
      .showConfirm(
        'byod.components.pay-with-point.confirmation',
        'byod.components.pay-with-point.remove-redemption-confirmation',
        { okText: 'buttons.remove' },
      )
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((answer) => answer === 'confirm' && this.remove());
  }

  editRedeemedPoint(): void {
    // The choice may be that of an earlier visit.
    this.choose(this.redeemedPoints());
    this.keepFocus();
    this.confirmChanged.emit(false);
  }

  protected choose(points: number): void {
    this.redeemPoint = points;
    this.isDirty = true;
    this.choiceChanged.emit(this.isValidChoice);
  }

  protected step(direction: 1 | -1): void {
    this.choose(stepped(this.redeemPoint, direction, this.orderMaximum, this.rules));
  }

  protected confirm(): void {
    this.reconfirmNeeded = false;
    this.hasHandedOver = true;
    this.keepFocus();
    this.confirmRedeemPoint.emit(this.redeemPoint);
    this.confirmChanged.emit(true);
  }

  protected pointsText(rawPoints: number): string {
    return numberText(rawPoints / this.rules.smallestPointsUnit, this.rules.decimals);
  }

  private close(): void {
    this.keepFocus();
    this.expandChanged.emit(false);
  }

  /** The button that was pressed goes with its panel, and the focus would begin again at the top of the page. */
  private keepFocus(): void {
    this.row().nativeElement.focus({ preventScroll: true });
  }

  private askAgain(): void {
    this.redeemPoint = this.roundedMaximum;
    this.reconfirmNeeded = true;
    // The page has been drawn with its flags as they are.
    void Promise.resolve().then(() => {
      if (this.destroyRef.destroyed) return;
      this.choose(this.redeemPoint);
      this.confirmChanged.emit(false);
      this.expandChanged.emit(true);
    });
  }

  private remove(): void {
    this.redeemPoint = 0;
    this.reconfirmNeeded = false;
    this.confirmChanged.emit(false);
    this.close();
    if (this.hasHandedOver || this.redeemedPoints() > 0) this.confirmRedeemPoint.emit(0);
    this.hasHandedOver = false;
  }
}
