import type { HttpEvent } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import {
  Envelope,
  RequestBuilder,
  type RequestFields,
  RequestParams,
} from '../../../core/http/request-builder';
import { ContextRecord, pageGlobal } from '../../../model/page-global';

/** Called with the context once it holds what was asked for, or with null when it cannot be had. */
export type ContextCallback = (context: AppContext | null) => void;

/** The REST client of the membership pages: every request carries the member's session. */
@Injectable({ providedIn: 'root' })
export class ClassicDataService {
  private readonly context = inject(AppContext);
  private readonly requestBuilder = new RequestBuilder();

  get<T = unknown>(url: string, params: RequestParams = {}): Observable<T> {
    return this.payload({ url, params });
  }

  getRaw<T = unknown>(url: string, params: RequestParams = {}): Observable<Envelope<T>> {
    return this.send({ url, params });
  }

  /** The payload, or with `raw` the whole envelope. */
  postWithBody<T = unknown>(url: string, body: unknown, raw?: false): Observable<T>;
  postWithBody<T = unknown>(url: string, body: unknown, raw: true): Observable<Envelope<T>>;
  postWithBody(url: string, body: unknown, raw = false): Observable<unknown> {
    return raw ? this.send({ url, method: 'post', body }) : this.payload({ url, method: 'post', body });
  }

  put<T = unknown>(url: string, body: unknown): Observable<T> {
    return this.payload({ url, method: 'put', body });
  }

  putWithParams<T = unknown>(url: string, params: RequestParams): Observable<T> {
    return this.payload({ url, method: 'put', params });
  }

  postWithParams<T = unknown>(url: string, params: RequestParams): Observable<T> {
    return this.payload({ url, method: 'post', params });
  }

  deleteWithParams<T = unknown>(url: string, params: RequestParams): Observable<T> {
    return this.payload({ url, method: 'delete', params });
  }

  /** Answers the events of the upload; the last one holds the envelope. */
  postFile(url: string, file: File, params: RequestParams = {}): Observable<HttpEvent<Envelope>> {
    return this.send({ url, method: 'post', file, params });
  }

  haveAllFields(fields: string[], list: string[] | null | undefined): boolean {
    const missing = fields.find((field) => !list?.includes(field));
    if (missing) console.log('context missing field', missing);
    return !!list && !missing;
  }

  autoContext(fields: string[], done: ContextCallback): void {
    const { brandId, storeId } = pageGlobal().context ?? {};
    if (this.haveAllFields(fields, this.context.fields)) {
      console.log('context have all fields');
      done(this.context);
    } else if (brandId) {
      console.log('missing fields fetching context');
      this.loadContext(fields, brandId, storeId, false, done);
    } else {
      done(null);
    }
  }

  loadContext(
    fields: string[] | null | undefined,
    brandId: number | string,
    storeId: number | string | null | undefined,
    _flag: boolean,
    done: ContextCallback,
  ): void {
    const params = {
      brandId,
      locale: this.context.userLang,
      storeId: storeId || null,
      fields: fields?.join(',') || null,
    };
    this.get<ContextRecord>('/api/v1/store/context.json', params).subscribe({
      next: (data) => {
        this.setContextData(data);
        done(this.context);
      },
      error: () => done(null),
    });
  }

  setContextData(data: ContextRecord | null | undefined): void {
    if (!data?.brand) return;
    Object.assign(this.context, data, { contentLang: data.language, brandId: data.brand.id });
    void this.context.save();
  }

  private payload<T>(fields: RequestFields): Observable<T> {
    return this.send<Envelope<T>>(fields).pipe(map((envelope) => envelope?.data));
  }

  private send<T>(fields: RequestFields): Observable<T> {
    return this.requestBuilder.send<T>(fields, true);
  }
}
