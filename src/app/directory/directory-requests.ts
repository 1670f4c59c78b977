import { inject } from '@angular/core';
import { Observable, defer, firstValueFrom, map, tap } from 'rxjs';
import { BaseService } from '../core/context/base.service';
import { OrderContext } from '../core/context/order-context';
import type { PlainRecord } from '../core/context/plain';
import { DataService } from '../core/http/data.service';
import { type Envelope, type RequestParams, isRefusal } from '../core/http/request-builder';
import { Data } from '../model/data';
import { isMember, ownerIdOf } from '../model/member/member';
import type { Address } from '../model/member/member-records';
import type { Court } from '../model/store/court';
import { Store } from '../model/store/store';
import { noteAnswer, noteSending, withoutFormerGuests } from './address/guest-addresses';

type Id = string | number;

/** A store that delivers to an address; without couriers the address lies outside its area. */
export interface Availability {
  store: Store;
  couriers?: { minutes?: number; [field: string]: unknown }[];
}

export interface DeliveryPlace {
  addressId?: Id | null;
  postal?: string | null;
  latitude?: number | null;
  longitude?: number | null;
}

const AVAILABILITY = '/api/v1/shipping/availability.json';
const ADDRESSES = '/api/v1/store/address.json';
const DEFAULT_COUNTRY = 'HK';

/** The requests of the directory: who delivers, the member's addresses, and the food court. */
export abstract class DirectoryRequests extends BaseService {
  protected readonly dataService = inject(DataService);
  protected readonly orderContext = inject(OrderContext);
  /** Whose addresses the request cache holds: it knows no members. */
  private addressesOf?: string | null;

  /** The stores that deliver to a place; in a food court, its own stores. */
  searchAvailableStore(
    brandId: Id | null | undefined,
    country: string | null | undefined,
    options: DeliveryPlace & { limit?: number },
    useCache = true,
  ): Observable<Store[]> {
    const { courtId } = this.context;
    const { addressId, limit } = options;
    const query = courtId ? { courtId, country, addressId } : { brandId, country, ...placeQuery(options) };
    return this.requestAvailability({ ...query, limit }, useCache).pipe(
      map((entries) =>
        Data.toDataArray(
          Store,
          entries.map(({ store }) => store),
        ),
      ),
    );
  }

  /** Whether the current store or court delivers to a place. */
  callAvailabilityAPI(
    options: DeliveryPlace & { courtId?: Id; storeId?: Id | null },
    useCache = true,
  ): Observable<Availability[]> {
    const { courtId, country } = this.context;
    const seller = courtId ? { courtId } : { storeId: this.orderContext.storeId };
    Object.assign(options, seller);
    return this.requestAvailability({ ...seller, country, ...placeQuery(options) }, useCache);
  }

  getAvailability(query: RequestParams): Promise<Availability[]> {
    return firstValueFrom(this.requestAvailability(query, true));
  }

  getSavedAddress(useCache = true): Observable<Address[]> {
    const { groupId, locale, country } = this.context;
    const query = { groupId, locale, country };
    const session = this.configs.getSessionId();
    if (this.addressesOf !== session)
      this.dataService.CACHE.delete(this.dataService.makeCacheKey(ADDRESSES, query));
    const marked = this.ownerMark();
    const isTheirs = isMember(this.context.member);
    return this.dataService.get<Address[] | null>(ADDRESSES, query, useCache).pipe(
      tap(() => (this.addressesOf = session)),
      map((addresses) => (addresses ?? []).map(marked)),
      map((addresses) => (isTheirs ? addresses : withoutFormerGuests(addresses))),
    );
  }

  saveAddress(address: Partial<Address>): Observable<Address> {
    return this.keep(address, this.dataService.postWithParams(ADDRESSES, this.withCountry(address)));
  }

  /** The backend also finds its position. */
  saveShippingAddress(address: Partial<Address>): Observable<Address> {
    const fields = { ...this.withCountry(address), type: 'shipping', geocode: true };
    return this.keep(address, this.dataService.putWithParams(ADDRESSES, fields));
  }

  editAddress(address: Partial<Address>, id: Id): Observable<Address> {
    return this.dataService
      .putWithParams<Address>(addressUrl(id), this.withCountry(address))
      .pipe(map(this.ownerMark()));
  }

  deleteAddress(id: Id): Observable<unknown> {
    return this.dataService.deleteWithParams(addressUrl(id), { country: this.context.country });
  }

  /** Completes an address, for example with its position, without keeping it. */
  getTempAddress(
    fields: object,
    country?: string | null,
    autofill = true,
    geocode = true,
  ): Observable<Address & { full?: string }> {
    return this.dataService.putWithParams(ADDRESSES, {
      autofill,
      geocode,
      type: 'temp',
      ...(country && { country }),
      ...fields,
    });
  }

  getCourtMenu(): Observable<PlainRecord<Court>> {
    const { courtId, groupId, country } = this.context;
    const query = { groupId, locale: 'multi', country };
    return this.dataService.get(`/api/v1/menu/court/${encodeURIComponent(courtId ?? '')}.json`, query, true);
  }

  /** The number of open orders of each of the court's stores, by store id. */
  getCourtOrder(courtId: Id): Observable<Envelope<Record<string, number | string>>> {
    return this.dataService.getRaw('/api/v1/menu/count/order.json', { courtId });
  }

  private requestAvailability(query: RequestParams, useCache: boolean): Observable<Availability[]> {
    return this.dataService
      .get<Availability[] | null>(AVAILABILITY, query, useCache)
      .pipe(map((entries) => entries ?? []));
  }

  private keep(address: Partial<Address>, request: Observable<Address>): Observable<Address> {
    const sent = defer(() => {
      noteSending(address);
      return request;
    });
    return sent.pipe(
      map(this.ownerMark()),
      tap({
        next: (saved) => noteAnswer(saved?.id),
        error: (error: { status?: number }) => isRefusal(error) && noteAnswer(),
      }),
    );
  }

  private withCountry({ ownerId: _, ...address }: Partial<Address>): RequestParams {
    return { ...address, country: this.context.country || DEFAULT_COUNTRY };
  }

  /** Says whose the addresses of a request are, whoever is there when the answer comes. */
  private ownerMark(): (address: Address) => Address {
    const ownerId = ownerIdOf(this.context.member);
    const owner = ownerId ? { ownerId } : {};
    return (address) => address && Object.assign(address, withLine(address), owner);
  }
}

/** Guests read the whole address: without its line, a saved one would be an empty button. */
function withLine({ full, name, street, line, floor, postal }: Address): { full?: string } {
  const parts = [street || line || name, floor && `#${floor}`, postal].filter(Boolean);
  return full || !parts.length ? {} : { full: parts.join(', ') };
}

const addressUrl = (id: Id): string => `/api/v1/store/address/${encodeURIComponent(id)}.json`;

/** Half a position is none. */
function placeQuery({ addressId, postal, latitude, longitude }: DeliveryPlace): RequestParams {
  return { addressId, postal, ...(latitude && longitude && { latitude, longitude }) };
}
