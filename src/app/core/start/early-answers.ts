import { HttpErrorResponse, HttpHeaders, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { defer, of, switchMap } from 'rxjs';
import { earlyKey } from './early-requests';

/** Answers a request with the one that `early-start.ts` has sent ahead. Only once: asking again reaches the server. */
export const earlyAnswers: HttpInterceptorFn = (request, next) => {
  const url = request.urlWithParams;
  const key = earlyKey(url, request.body);
  const send = window.earlyRequests?.get(key);
  window.earlyRequests?.delete(key);
  // What went ahead named nobody.
  const isSame = request.headers.keys().every((name) => name === 'Content-Type');
  if (!send || request.method !== (request.body ? 'POST' : 'GET') || !isSame) return next(request);
  return defer(send).pipe(
    switchMap(({ ok, status, body, date }) => {
      // The line was down then, and may be back.
      if (!status) return next(request);
      if (!ok) throw new HttpErrorResponse({ url, status, error: body });
      return of(
        new HttpResponse({ url, status, body, headers: new HttpHeaders(date ? { Date: date } : {}) }),
      );
    }),
  );
};
