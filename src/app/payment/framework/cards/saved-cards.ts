import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, throwError } from 'rxjs';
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

  list(store: Store | null, paymentId: PaymentConfig['id']): Observable<SavedCard[]> {
    const query = store ? { groupId: store.groupId, brandId: store.brandId, paymentId } : {};
    return this.dataService
      .get<object[] | null>('/api/v1/pay/token.json', query)
      .pipe(map((cards) => Data.toDataArray(SavedCard, cards ?? [])));
  }

  delete(card: SavedCard, paymentId?: PaymentConfig['id']): Observable<unknown> {
    const address = `/api/v1/pay/token/${encodeURIComponent(card.id)}.json`;
    // It was deleted before, and only the answer got lost.
    const whenGone = (error: { status?: number }) =>
      error.status === 404 ? of(null) : throwError(() => error);
    return this.dataService.deleteWithParams(address, { paymentId }).pipe(catchError(whenGone));
  }
}

/** Mastercard's hosted fields are checked only when the guest pays. */
export function needsNoInputCheck({ gateway = '', method = '' }: PaymentConfig): boolean {
  return ['mpgs', 'mpgsV2'].includes(gateway) && ['creditcard', 'amex'].includes(method);
}
