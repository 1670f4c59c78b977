/** Status 0: the server was not reached. A body that is no JSON fails the request. */
export interface EarlyAnswer {
  ok: boolean;
  status: number;
  body?: unknown;
}

declare global {
  interface Window {
    /** By `earlyKey`. Each gives the answer to its request, and sends it if nobody has yet. */
    earlyRequests?: Map<string, () => Promise<EarlyAnswer>>;
  }
}

/** Two requests that differ only in their time stamps ask for the same. */
export function earlyKey(url: string): string {
  return url.replace(/&t(_random)?=\d+/, '');
}

/** Leaves a GET for the app to take over; the function that is returned sends it, once. */
export function offerRequest(url: string): () => Promise<EarlyAnswer> {
  let answer: Promise<EarlyAnswer> | undefined;
  const send = () => (answer ??= get(url));
  (window.earlyRequests ??= new Map()).set(earlyKey(url), send);
  return send;
}

/** Never rejects, and never tries again: what a failure means is for the app to say. */
async function get(url: string): Promise<EarlyAnswer> {
  let status = 0;
  try {
    const response = await fetch(url, { headers: { Accept: 'application/json, text/plain, */*' } });
    const text = await response.text();
    status = response.status;
    return { ok: response.ok, status, body: text ? JSON.parse(text) : null };
  } catch {
    return { ok: false, status };
  }
}
