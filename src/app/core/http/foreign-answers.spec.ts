import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { foreignAnswers } from './foreign-answers';
import { isRefusal } from './request-builder';

const PAGE = '<!doctype html><title>Free Wi-Fi</title>';

it.each([
  ["a login page in place of the backend's answer", 200, [0, false]],
  ['a network that asks for a login', 511, [0, false]],
  ['a session that has ended', 401, [401, true]],
  ['a page that is missing', 404, [404, true]],
  ['a busy server', 503, [503, false]],
])('%s: what the status %i means', (_, status, meaning) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([foreignAnswers])), provideHttpClientTesting()],
  });
  let failure: { status?: number } = {};
  TestBed.inject(HttpClient)
    .get('/order.json')
    .subscribe({ error: (error: object) => (failure = error) });
  const request = TestBed.inject(HttpTestingController).expectOne('/order.json');
  // The browser's own reader fails at the page, and leaves the status as it is.
  if (status < 400) request.error(new ProgressEvent('error'), { status, statusText: 'OK' });
  else request.flush(PAGE, { status, statusText: 'Trouble' });
  expect([failure.status, isRefusal(failure)]).toEqual(meaning);
});
