/*
 * Holds the reactive form for editing discount cards and works out which discount applies to them
 * and how many cards it admits. On creation the saved cards become form groups in one FormArray,
 * which is changed in place from then on, so the subscription and the surrounding form stay
 * attached to it. The first card's role decides the selected discount, and that discount gives the
 * maximum for further cards. A new role therefore has to be written to the cards before
 * selectDiscount runs.
 */
import { inject, Injectable } from '@angular/core';
import { FormArray, FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { LARGEST_GROUP, PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import { OrderManager } from '../../../engine/order/order-manager';
import type { PhDiscountCard } from '../../../model/order/order-records';
import {
  cardIdValidator,
  noEmojiAndOtherCharacters,
  noNumberFromName,
  noWhiteSpaceValidator,
  noWhiteSpaceValidatorOld,
} from './card-rules';
import { type CardDiscount, isFor, maximumOf, type Role, roleEntries, storeDiscounts } from './role-entries';

/**
 * The photo view has a display of its own for 'uploading' and 'uploaded' alone; the other two both
 * bring up the upload prompt.
 */
export type UploadStatus = 'unUpload' | 'uploading' | 'uploaded' | 'cancleUpload';

/** The optional fields are those of the layout with role rows. All of them travel with the order. */
export type Card = FormGroup<{
  role: FormControl<Role | ''>;
  name: FormControl<string>;
  number: FormControl<string>;
  imageId?: FormControl<number | string | null>;
  iShow?: FormControl<boolean>;
  uploadStatus?: FormControl<UploadStatus>;
  progress?: FormControl<number>;
  seconds?: FormControl<number>;
}>;

/**
 * nonNullable makes reset() return to the given value instead of null, which also keeps null out
 * of the control's type unless T includes it.
 */
function field<T>(value: T, ...validators: ValidatorFn[]): FormControl<T> {
  return new FormControl(value, { nonNullable: true, validators });
}

/** The cards while the dialog is open, for both of its layouts. It never touches the saved cards. */
@Injectable()
export class CardForm {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly dialogService = inject(DialogService);
  private readonly settingManager = inject(SettingManager);
  private readonly phDiscountCardService = inject(PhDiscountCardService);

  readonly mode = inject(OrderManager).mode ?? '';
  readonly isConfigNewLogic = !!this.settingManager.get('SC_PWD.isUseNewLogic', false);
  readonly showUploadImage = !!this.settingManager.get('SC_PWD.showUploadImage', false);
  readonly cards = new FormArray<Card>([]);
  /**
   * Duplicate numbers concern several cards at once, so this check sits on the whole form and runs
   * again whenever one card changes.
   */
  readonly phDiscountForm = new FormGroup({ cards: this.cards }, cardIdValidator);

  selectedRole: Role | '' = this.phDiscountCardService.getPhcardRole() ?? '';
  discounts: CardDiscount[] = [];
  selectedDiscount?: CardDiscount;
  /** There is a card for everybody in the group. */
  isMaximumDiscount = false;
  /** The guest has agreed to give up the saved cards for those of another role. */
  isChangeCradRole = false;

  constructor() {
    // The order matters: groupSize has to be set and the subscription in place before fill, whose
    // changes emit valueChanges and so give isMaximumDiscount its first value. selectDiscount
    // comes last because it reads the first card's role.
    if (this.mode !== 'dinein') this.phDiscountCardService.groupSize = LARGEST_GROUP;
    this.cards.valueChanges.subscribe(() => this.checkGroupSize());
    this.fill(this.phDiscountCardService.getPhCards());
    this.selectDiscount();
  }

  get maxApplication(): number {
    return maximumOf(this.selectedDiscount);
  }

  /** Confirming it means "no cards". */
  get formEmpty(): boolean {
    return this.cards.length === 1 && !this.firstRole;
  }

  private get firstRole(): Role | '' {
    return this.cards.controls[0]?.value.role ?? '';
  }

  selectDiscount(): void {
    const all = this.context.discounts ?? [];
    const storeId = this.orderContext.store?.id;
    this.discounts = this.isConfigNewLogic
      ? roleEntries(all, storeId, this.mode, (key) => this.dialogService.text(key))
      : storeDiscounts(all, storeId);
    // A known role without a matching discount gives undefined, not the first entry. The first
    // entry is taken only while there is no role yet.
    this.selectedDiscount =
      this.selectedRole || this.firstRole
        ? this.discounts.find((discount) => isFor(discount, this.firstRole))
        : this.discounts[0];
  }

  addNewCardField(): void {
    const maximum = this.maxApplication;
    // A negative maximum sets no limit. With a maximum of 4, a card is added at length 3 and
    // refused at length 4.
    if (maximum >= 0 && this.cards.length >= maximum) {
      this.dialogService.showAlert('', 'byod.dialogs.ph-discount-dialog.maximum-limit');
      return;
    }
    // The role of a single card may have been changed; all cards of an order share one.
    if (this.cards.length) this.selectedRole = this.firstRole;
    // patchValue skips keys that have no control, so cards of the plain layout, which lack iShow,
    // stay as they are.
    for (const card of this.cards.controls) card.patchValue({ iShow: false });
    this.cards.push(this.createCardFormGroup());
  }

  deleteCardField(index: number): void {
    this.cards.removeAt(index);
    if (this.cards.length) return;
    // The replacement is built while selectedRole still has its old value, and only then is that
    // value cleared. Deleting the replacement as well thus leaves a card without a role, for which
    // formEmpty is true.
    this.addNewCardField();
    this.selectedRole = '';
  }

  /** Gives the role to the cards as they are. */
  setRole(role: Role): void {
    this.selectedRole = role;
    for (const card of this.cards.controls) card.patchValue({ role });
    this.selectDiscount();
  }

  startOver(role: Role): void {
    this.isChangeCradRole = this.phDiscountCardService.hasPhCard();
    // The blank card first takes the old selectedRole; setRole then overwrites it and looks up the
    // discount of the new role.
    this.fill([]);
    this.setRole(role);
  }

  private fill(saved: readonly PhDiscountCard[]): void {
    this.cards.clear();
    for (const card of saved.length ? saved : [{}]) this.cards.push(this.createCardFormGroup(card));
  }

  private checkGroupSize(): void {
    this.isMaximumDiscount = this.cards.length >= this.phDiscountCardService.groupSize;
  }

  private createCardFormGroup({ name = '', number = '', ...saved }: Partial<PhDiscountCard> = {}): Card {
    const { required } = Validators;
    const role = field(saved.role ?? this.selectedRole, required);
    if (!this.isConfigNewLogic)
      return new FormGroup<Card['controls']>({
        role,
        name: field(name, required, noWhiteSpaceValidatorOld),
        number: field(number, required, noWhiteSpaceValidatorOld),
      });
    // With showUploadImage on, an empty imageId fails required, so the form stays invalid until a
    // photo is uploaded. With it off, the control holds null and has no validators.
    return new FormGroup<Card['controls']>({
      role,
      name: field(name, required, noWhiteSpaceValidator, noEmojiAndOtherCharacters, noNumberFromName),
      number: field(number, required, noWhiteSpaceValidator, noEmojiAndOtherCharacters),
      imageId: this.showUploadImage
        ? field<number | string | null>(saved.imageId ?? '', required, noWhiteSpaceValidator)
        : field<number | string | null>(null),
      iShow: field(true),
      uploadStatus: field<UploadStatus>(saved.imageId ? 'uploaded' : 'unUpload'),
      progress: field(0),
      seconds: field(1),
    });
  }
}
