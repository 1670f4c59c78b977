import { Injectable } from '@angular/core';
import type { WebAnalytics } from './web-analytics';

export type { TrackedGroup, TrackedItem, TrackedLine, TrackedOrder } from './tracked-records';

type Analytics = Pick<WebAnalytics, keyof WebAnalytics>;
type Call = (analytics: Analytics) => void;

/** What everyone asks for. No guest waits for its code: that comes behind the first page, and hears then what has been told before. */
@Injectable({ providedIn: 'root', useFactory: keepCalls })
export abstract class AnalyticsService extends (Object as unknown as new () => Analytics) {
  abstract handOver(to: Analytics): void;
}

function keepCalls(): AnalyticsService {
  const waiting: Call[] = [];
  let tell = (call: Call): void => void waiting.push(call);
  const own: Record<string, unknown> = {
    handOver: (to: Analytics) => {
      tell = (call) => call(to);
      waiting.splice(0).forEach(tell);
    },
  };
  const relay = (name: string) =>
    /^(set|track)/.test(name)
      ? (...values: unknown[]) =>
          tell((to) => (to as unknown as Record<string, (...all: unknown[]) => void>)[name](...values))
      : undefined;
  return new Proxy(own, {
    get: (_, name) => own[String(name)] ?? relay(String(name)),
  }) as unknown as AnalyticsService;
}
