import { abortAfter } from './abort-after';

/** Fails when nothing comes back within this time, in milliseconds. */
export function reachServer(patience: number): Promise<Response> {
  return fetch(location.href, {
    method: 'HEAD',
    cache: 'no-store',
    mode: 'no-cors',
    signal: abortAfter(patience),
  });
}
