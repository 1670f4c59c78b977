import { Injectable, NgZone, inject } from '@angular/core';
import { ConfigService } from '../../../core/config/config.service';

/** Probing fonts and graphics keeps a slow phone busy for half a second, so the checkout draws its sums first. */
const BEFORE_PROBING = 1500;

/** Tells one browser from another by its properties, also after its storage was cleared. */
@Injectable({ providedIn: 'root' })
export class Fingerprint {
  private readonly configService = inject(ConfigService);
  private readonly zone = inject(NgZone);
  private value?: string;
  private isLoading = false;

  /** No order waits for it: the device id stands in until it is there. */
  get(): string {
    return this.value ?? this.configService.getDeviceId();
  }

  load(): void {
    if (this.value || this.isLoading) return;
    this.isLoading = true;
    // Its many timers would each have the page checked.
    this.zone.runOutsideAngular(() => {
      const pause = new Promise((resolve) => setTimeout(resolve, BEFORE_PROBING));
      Promise.all([import('@fingerprintjs/fingerprintjs'), pause])
        .then(([library]) => library.load({ monitoring: false }))
        .then((agent) => agent.get())
        .then(
          ({ visitorId }) => (this.value = visitorId.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')),
        )
        .catch((error: unknown) => console.warn('The browser has no fingerprint', error))
        .finally(() => (this.isLoading = false));
    });
  }
}
