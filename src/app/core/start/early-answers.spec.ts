import { HttpHeaders, HttpRequest, HttpResponse } from '@angular/common/http';
import { firstValueFrom, of } from 'rxjs';
import { earlyAnswers } from './early-answers';
import { offerRequest } from './early-requests';

const address = (brandId: number, time: number) => `/init.json?brandId=${brandId}&t_random=${time}`;

const ask = (url: string, headers: Record<string, string> = {}) =>
  answerTo(new HttpRequest('GET', url, { headers: new HttpHeaders(headers) }));

async function answerTo(request: HttpRequest<unknown>): Promise<unknown> {
  const answer = await firstValueFrom(earlyAnswers(request, () => of(new HttpResponse({ body: 'fresh' }))));
  return (answer as HttpResponse<unknown>).body;
}

describe('early answers', () => {
  beforeEach(() => {
    vi.stubGlobal('fetch', () => Promise.resolve(new Response('"early"')));
    void offerRequest(address(10, 1))();
  });
  afterEach(() => {
    vi.unstubAllGlobals();
    delete window.earlyRequests;
  });

  it('serve their own request, once', async () => {
    expect(await ask(address(11, 2))).toBe('fresh');
    expect(await ask(address(10, 2))).toBe('early');
    expect(await ask(address(10, 3))).toBe('fresh');
  });

  it('serve a session only to the device and store that it is for', async () => {
    const post = (form: string) => answerTo(new HttpRequest('POST', '/session.json', form));
    void offerRequest('/session.json', 'storeId=101&deviceId=a')();
    expect(await post('storeId=102&deviceId=a')).toBe('fresh');
    expect(await post('storeId=101&deviceId=a')).toBe('early');
  });

  it('are asked for again when the line was down', async () => {
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
    await offerRequest(address(13, 1))();
    expect(await ask(address(13, 2))).toBe('fresh');
  });

  it('are dropped when nobody has asked for a minute', async () => {
    vi.useFakeTimers();
    await offerRequest(address(12, 1))();
    vi.advanceTimersByTime(61_000);
    vi.useRealTimers();
    expect(await ask(address(12, 2))).toBe('fresh');
  });

  it('serve neither a member nor the guest who is left after signing out', async () => {
    expect(await ask(address(10, 2), { sid: 'member' })).toBe('fresh');
    expect(await ask(address(10, 3))).toBe('fresh');
  });
});
