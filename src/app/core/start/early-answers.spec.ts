import { HttpHeaders, HttpRequest, HttpResponse } from '@angular/common/http';
import { firstValueFrom, of } from 'rxjs';
import { earlyAnswers } from './early-answers';
import { offerRequest } from './early-requests';

const address = (brandId: number, time: number) => `/init.json?brandId=${brandId}&t_random=${time}`;

async function ask(url: string, headers: Record<string, string> = {}): Promise<unknown> {
  const request = new HttpRequest('GET', url, { headers: new HttpHeaders(headers) });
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

  it('serve neither a member nor the guest who is left after signing out', async () => {
    expect(await ask(address(10, 2), { sid: 'member' })).toBe('fresh');
    expect(await ask(address(10, 3))).toBe('fresh');
  });
});
