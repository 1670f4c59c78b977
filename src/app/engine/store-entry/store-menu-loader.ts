import { inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { DataService } from '../../core/http/data.service';
import { noteAnswer } from '../../model/note-answer';
import { PlatformService } from '../../core/platform/platform.service';
import { Data } from '../../model/data';
import { Store } from '../../model/store/store';

type Id = number | string;

/** Requests stores with their menus. */
export class StoreMenuLoader {
  private readonly dataService = inject(DataService);
  private readonly platformService = inject(PlatformService);

  /** The URL of the store that is being entered; it is also the key under which the answer is kept. */
  menuUrl(storeId: Id, mode: string, locale: string, source: string): string {
    const path = source === 'merchant' ? 'merchant' : 'menu';
    const { channel, container } = this.origin();
    return `${storeUrl(path, storeId, mode, locale)}${channel}${container}&ngsw-bypass=true`;
  }

  /** The answer also tells the time of the server. */
  load(url: string): Observable<Store> {
    return this.dataService.get<object | null>(url, {}, false, true).pipe(map(toStore));
  }

  /** Another store's menu, for a look only. */
  loadOther(storeId: Id, mode: string, locale: string): Observable<Store> {
    const { channel, container } = this.origin();
    const url = `${storeUrl('menu', storeId, mode, locale)}${container}${channel}`;
    return this.dataService.get<object | null>(url).pipe(map(toStore));
  }

  private origin(): { channel: string; container: string } {
    const channel = this.platformService.getMenuChannel();
    const container = this.platformService.getContainer();
    return {
      channel: channel ? `&channel=${encodeURIComponent(channel)}` : '',
      container: container ? `&container=${encodeURIComponent(container)}` : '',
    };
  }
}

function storeUrl(path: string, storeId: Id, mode: string, locale: string): string {
  const [id, menu, language] = [storeId, mode, locale].map((part) => encodeURIComponent(part));
  return `/api/v1/${path}/store/${id}.json?menu=${menu}&locale=${language}`;
}

function toStore(data: object | null | undefined): Store {
  if (!data || typeof data !== 'object' || !('id' in data)) {
    throw new Error('The answer holds no store');
  }
  noteClock(data as Store);
  // The session of the request, which every answer gets: a store is kept on the device, and not for this guest alone.
  return Data.toData(Store, { ...data, sessionId: undefined });
}

/** Wrong hours show nowhere but at the door. */
function noteClock({ id, timezone, openings }: Store): void {
  const note = (field: string, fault: string) => noteAnswer(`/api/v1/menu/store/${id}.json`, field, fault);
  const { weekdays, holidays } = openings ?? {};
  const numbers = weekdays?.flatMap((slot) => slot?.weekday ?? []) ?? [];
  if (!/^GMT[+-]?\d/.test(timezone ?? ''))
    note('timezone', 'has to be like "GMT+1": anything else counts as GMT+8');
  if (weekdays && !weekdays.some(Boolean)) note('openings.weekdays', 'is empty: the store never opens');
  if (new Set(numbers).size < numbers.length)
    note('openings.weekdays', 'has two entries for a day: only the first counts');
  if (holidays?.some(({ weekday, startDate, endDate }) => !(weekday! > 100 || startDate || endDate)))
    note('openings.holidays', 'has an entry without dates: it counts on every day');
}
