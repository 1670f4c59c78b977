import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map } from 'rxjs';
import { DataService } from '../../../core/http/data.service';
import { Data } from '../../../model/data';
import { SavedCard } from '../../../model/member/member-records';
import type { PaymentConfig } from '../../../model/order/payment';
import type { Store } from '../../../model/store/store';

export type CardChoice = 'new' | SavedCard;

/** The cards that gateways keep for the member. */
@Injectable({ providedIn: 'root' })
export class SavedCardsService {
  private readonly dataService = inject(DataService);

  list(
    store: Pick<Store, 'groupId' | 'brandId'> | null,
    paymentId: PaymentConfig['id'],
  ): Observable<SavedCard[]> {
    const query = store ? { groupId: store.groupId, brandId: store.brandId, paymentId } : {};
    return this.dataService
      .get<object[] | null>('/api/v1/pay/token.json', query)
      .pipe(map((cards) => Data.toDataArray(SavedCard, cards ?? [])));
  }

  /** Fails only while the card is still listed: the answer may be all that was lost. */
  delete(
    card: SavedCard,
    store: Pick<Store, 'groupId' | 'brandId'> | null,
    paymentId?: PaymentConfig['id'],
  ): Observable<unknown> {
    const address = `/api/v1/pay/token/${encodeURIComponent(card.id)}.json`;
    return this.dataService.deleteWithParams(address, { paymentId }).pipe(
      catchError((error: unknown) =>
        this.list(store, paymentId).pipe(
          map((cards) => {
            if (cards.some(({ id }) => id === card.id)) throw error;
          }),
        ),
      ),
    );
  }
}

/** Mastercard's hosted fields are checked only when the guest pays. */
export function needsNoInputCheck({ gateway = '', method = '' }: PaymentConfig): boolean {
  return ['mpgs', 'mpgsV2'].includes(gateway) && ['creditcard', 'amex'].includes(method);
}
