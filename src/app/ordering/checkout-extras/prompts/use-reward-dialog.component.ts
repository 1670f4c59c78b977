import { Component } from '@angular/core';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import type { Offer } from '../../../model/discounts/offer';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { OfferCardComponent } from './offer-card.component';

type UseRewardInput = Partial<Record<`${'available' | 'unavailable' | 'selected'}Offers`, Offer[] | null>>;

/** Lets a member choose an offer: the only one, or with `isMultiOffer` one more. Answers `{ selectedOffers }`. */
@Component({
  selector: 'app-use-reward-dialog',
  imports: [OfferCardComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  template: `
    <app-sub-bar [back]="false" [title]="'byod.dialogs.use-reward-dialog.select-reward' | translate" />
    <div class="ui-body px-edge pb-4">
      <h2 class="ui-heading flex items-center gap-2">
        {{ 'byod.dialogs.use-reward-dialog.available' | translate }}
        <span class="ui-tag ui-tag-brand">{{ availableOffers.length }}</span>
      </h2>
      @for (offer of availableOffers; track offer.id) {
        <app-offer-card
          class="mb-2"
          [offer]="offer"
          [selected]="offer.id === currentOfferId"
          (selectClicked)="offerSelectClicked(offer)"
        />
      }
      @for (offer of unavailableOffers; track offer.id) {
        <app-offer-card class="mb-2" offerType="unavailable" [offer]="offer" />
      }
    </div>
    <footer class="ui-action-bar">
      <button
        type="button"
        class="ui-btn ui-btn-primary"
        [disabled]="currentOfferId === undefined"
        (throttleClick)="confirmClicked()"
      >
        {{ 'buttons.confirm' | translate }}
      </button>
    </footer>
  `,
})
export default class UseRewardDialogComponent extends BaseOrderPage {
  private readonly input: UseRewardInput = this.navParams.input ?? {};
  private readonly answer = new AnswerOnce();
  private readonly isMultiOffer = this.getSetting('isMultiOffer', false);
  private readonly idToOfferMap = byId(this.input.availableOffers);
  /** The offers that stay in use, whatever is chosen here. */
  private readonly offerSelectMap = byId(this.isMultiOffer ? this.input.selectedOffers : []);

  protected readonly availableOffers = (this.input.availableOffers ?? []).filter(
    ({ id }) => !this.offerSelectMap[id],
  );
  protected readonly unavailableOffers = this.input.unavailableOffers ?? [];
  protected currentOfferId = this.isMultiOffer ? undefined : this.input.selectedOffers?.at(0)?.id;

  offerSelectClicked({ id }: Offer): void {
    this.currentOfferId = id === this.currentOfferId ? undefined : id;
  }

  confirmClicked(): void {
    this.answer.give({ selectedOffers: this.getSelectedOfferList() });
  }

  private getSelectedOfferList(): Offer[] {
    const ids = [...Object.keys(this.offerSelectMap), this.currentOfferId ?? ''];
    return ids.flatMap((id) => this.idToOfferMap[id] ?? []);
  }
}

function byId(offers: Offer[] | null | undefined): Partial<Record<string, Offer>> {
  return Object.fromEntries((offers ?? []).map((offer) => [offer.id, offer]));
}
