import { HttpEvent, HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map, of, throwError } from 'rxjs';
import { TimeService } from '../config/time.service';
import { Envelope, RequestBuilder, type RequestFields, RequestParams } from './request-builder';

/** Milliseconds. */
const KEPT_FOR = 600_000;

type Headers = Record<string, unknown> | null;

/** The backend by request method: some operations answer the payload alone, some the whole envelope. */
@Injectable({ providedIn: 'root' })
export class DataService {
  /** Payloads by URL and query. A tab stays open for days, while stores close and couriers come and go. */
  readonly CACHE = new Map<string, unknown>();
  private keptSince = 0;

  private readonly builder = new RequestBuilder();
  private readonly timeService = inject(TimeService);

  get<T = unknown>(
    url: string,
    params: RequestParams = {},
    useCache = false,
    setServerTime = false,
  ): Observable<T> {
    return this.getWithHeaders<T>(url, params, true, null, useCache, setServerTime);
  }

  getWithHeaders<T = unknown>(
    url: string,
    params: RequestParams = {},
    auth = false,
    headers: Headers = null,
    useCache = false,
    setServerTime = false,
  ): Observable<T> {
    let key: string;
    try {
      key = this.makeCacheKey(url, params);
    } catch (error) {
      // Such as half an emoji, which no address can hold.
      return throwError(() => error);
    }
    if (Date.now() - this.keptSince > KEPT_FOR) {
      this.CACHE.clear();
      this.keptSince = Date.now();
    }
    if (useCache && this.CACHE.has(key)) return of(this.CACHE.get(key) as T);
    return this.getRawWithHeaders<T>(url, params, auth, headers).pipe(
      map((envelope) => {
        const data = envelope?.data;
        if (setServerTime && envelope?.time) this.timeService.setServerVerifiedTime(envelope.time);
        if ((useCache && data) || this.CACHE.has(key)) this.CACHE.set(key, data);
        return data;
      }),
    );
  }

  getRaw<T = unknown>(url: string, params: RequestParams = {}, auth = false): Observable<Envelope<T>> {
    return this.getRawWithHeaders<T>(url, params, auth, null);
  }

  getRawWithHeaders<T = unknown>(
    url: string,
    params: RequestParams = {},
    auth = false,
    headers: Headers = null,
  ): Observable<Envelope<T>> {
    return this.builder.send<Envelope<T>>({ url, params, headers }, auth);
  }

  postWithBody<T = unknown>(
    url: string,
    body: unknown,
    params: RequestParams = {},
    auth = true,
  ): Observable<Envelope<T>> {
    return this.builder.send<Envelope<T>>({ method: 'post', url, body, params }, auth);
  }

  postWithParams<T = unknown>(url: string, params: RequestParams, headers: Headers = null): Observable<T> {
    return this.payload<T>({ method: 'post', url, params, headers });
  }

  postWithBodyAndParamsAndHeaders<T = unknown>(
    url: string,
    body: unknown,
    params: RequestParams = {},
    headers: Headers = null,
    auth = false,
  ): Observable<Envelope<T>> {
    return this.builder.send<Envelope<T>>({ method: 'post', url, body, params, headers }, auth);
  }

  put<T = unknown>(url: string, body: unknown, auth = true): Observable<T> {
    return this.payload<T>({ method: 'put', url, body }, auth);
  }

  putWithParams<T = unknown>(url: string, params: RequestParams): Observable<T> {
    return this.payload<T>({ method: 'put', url, params });
  }

  deleteWithParams<T = unknown>(url: string, params: RequestParams): Observable<T> {
    return this.payload<T>({ method: 'delete', url, params });
  }

  /** Answers the upload's progress and the final response as they come. */
  postFile(url: string, file: File, params: RequestParams = {}): Observable<HttpEvent<unknown>> {
    return this.builder.send<HttpEvent<unknown>>({ method: 'post', url, file, params }, true);
  }

  makeCacheKey(url: string, params: RequestParams): string {
    return `${url}?${new HttpParams({ fromObject: params as Record<string, string> })}`;
  }

  private payload<T>(fields: RequestFields, auth = true): Observable<T> {
    return this.builder.send<Envelope<T>>(fields, auth).pipe(map((envelope) => envelope?.data));
  }
}
