import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { catchError, map, type Observable, of, switchMap } from 'rxjs';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import type { PhDiscountCard } from '../../../model/order/order-records';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import { type AgreementRecord, AgreementService } from '../../../ui/services/agreement.service';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { CardForm } from './card-form';
import { CardListComponent } from './card-list.component';
import { RoleListComponent } from './role-list.component';

interface Article {
  trigger?: string[] | null;
  body?: string;
}

/** The guest enters the cards of senior citizens or persons with disability. The backend works out what they take off. */
@Component({
  selector: 'app-ph-discount-dialog',
  imports: [CardListComponent, ReactiveFormsModule, RoleListComponent, SafeHtmlPipe, screenParts],
  providers: [CardForm],
  host: { class: 'ui-page bg-surface' },
  templateUrl: './ph-discount-dialog.component.html',
})
export default class PhDiscountDialogComponent extends BaseOrderPage {
  private readonly phDiscountCardService = inject(PhDiscountCardService);
  private readonly agreementService = inject(AgreementService);
  private readonly answer = new AnswerOnce();

  protected readonly form = inject(CardForm);
  protected readonly policy = toSignal(this.getArticles());
  protected readonly passiveAgreement = this.agreementService.agreementSorting(
    'identity',
    'passive',
    this.form.mode,
  );

  protected get canConfirm(): boolean {
    return this.form.phDiscountForm.valid || this.form.formEmpty;
  }

  protected handleCardsSubmit(): void {
    if (this.answer.isGiven || !this.canConfirm) return;
    if (this.form.formEmpty) return this.answerNoCards();
    const cards = this.form.cards.getRawValue() as PhDiscountCard[];
    this.phDiscountCardService.setPhCards(cards);
    this.answer.give({ cards });
  }

  /** The saved cards of a role that was given up only go here, with an answer: else the total would still have their discount. */
  protected closed(): void {
    if (this.answer.isGiven) return;
    if (this.form.isChangeCradRole) this.answerNoCards(true);
    else this.routingService.navigateCloseAllModal();
  }

  protected showAgreement(agreement: AgreementRecord): void {
    this.agreementService.showAgreement([agreement], 'identity', true, false);
  }

  private answerNoCards(mustClose = false): void {
    this.phDiscountCardService.clearPhCards();
    this.answer.give({ cards: {} }, mustClose);
  }

  private getArticles(): Observable<Article | undefined> {
    const storeId = this.context.storeId || this.navParams.get('storeId') || this.orderContext.storeId;
    const brandId = this.context.brandId || this.navParams.get('brandId');
    const policyOf = (owner: Record<string, string | number>) =>
      this.dataService
        .get<Article[] | null>('/api/v1/store/article.json', owner, true)
        .pipe(map((articles) => articles?.find(({ trigger }) => trigger?.includes('country-policy'))));
    return policyOf({ storeId }).pipe(
      switchMap((policy) => (policy ? of(policy) : policyOf({ brandId }))),
      catchError(() => of(undefined)),
    );
  }
}
