/*
 * Asks the hotel's system about a room's guests or bills, and posts a checkout. Both searches
 * share one private request that folds its outcomes into an answer object, so their callers need
 * no catch, while a failed checkout rejects. The class injects in its fields and ties the searches
 * to the owner's life, so it must be built in an injection context.
 */
import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { AppContext } from '../../core/context/app-context';
import { messageOf } from '../../core/dialog/dialog.service';
import { DataService } from '../../core/http/data.service';
import type { RequestParams } from '../../core/http/request-builder';
import type { RoomCheck, RoomCheckout } from '../../engine/choices/hotel.service';

type Id = number | string;

/** What the hotel knows, or what tells the guest why not; neither when the page was left meanwhile. */
export interface RoomAnswer<T> {
  found?: T;
  refusal?: string;
}

/** The questions to the hotel's own system. A field of the page that asks. */
export class RoomRequests {
  private readonly context = inject(AppContext);
  private readonly dataService = inject(DataService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly pmsId = this.context.brand?.pmsId;

  findGuests(
    values: Record<string, string>,
    storeId: Id | undefined = this.context.store?.id,
  ): Promise<RoomAnswer<RoomCheck[]>> {
    // Spread last in the request, so it wins over a typed value of the same name. With a store id
    // of 5 the request carries storeId 5 and no pmsId.
    const hotel = storeId ? { storeId } : { pmsId: this.pmsId };
    return this.enquire<RoomCheck[]>({ ...values, ...hotel }, (guests) => guests.length > 0);
  }

  findBills(values: Record<string, string>): Promise<RoomAnswer<RoomCheckout>> {
    return this.enquire<RoomCheckout>(
      { ...values, pmsId: this.pmsId, fields: 'bill' },
      ({ members }) => !!members?.length,
    );
  }

  /**
   * Takes what `findBills` found and sends only the first member. It is not bound to the page's
   * life, so leaving does not cancel a checkout under way.
   */
  async checkOut({ roomNumber, members }: RoomCheckout): Promise<{ success?: boolean; date?: string }> {
    const body = { room: roomNumber, member: members?.[0] };
    const answer = await firstValueFrom(
      this.dataService.postWithBody<object>('/api/v1/pms/checkout.json', body, { pmsId: this.pmsId }),
    );
    return answer?.data ?? {};
  }

  private async enquire<T>(fields: RequestParams, isKnown: (answer: T) => boolean): Promise<RoomAnswer<T>> {
    // Destroying the owner completes this stream and so ends the request.
    const request = this.dataService
      .postWithParams<T | null>('/api/v1/pms/checkroomdetails.json', { ...fields, pureEnquiry: true })
      .pipe(takeUntilDestroyed(this.destroyRef));
    try {
      // A stream completed before its answer has no first value; without the default this would
      // reject and look like a network failure.
      const found = await firstValueFrom(request, { defaultValue: null });
      // Tells a page that was left from an empty answer, which is null as well.
      if (this.destroyRef.destroyed) return {};
      if (found && isKnown(found)) return { found };
      return { refusal: 'directory.pages.hotel-room.not-verified' };
    } catch (failure) {
      // A request that got no response has status 0 and ends in the network text. With status 400
      // the server's message is used if there is one.
      const { status, error } = failure as { status?: number; error?: unknown };
      return { refusal: (status && messageOf(error)) || 'global.network-error' };
    }
  }
}
