import { ChangeDetectorRef, Injectable, NgZone, effect, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { merge, skip } from 'rxjs';
import type { EventKey } from '../../core/events/event-keys';
import { SubscribeService } from '../../core/events/subscribe.service';
import { PlatformService } from '../../core/platform/platform.service';

const events: EventKey[] = ['userLang', 'member', 'settingManagerDataChange', 'availableCategories'];

/**
 * Widgets that are only drawn again when their inputs change also show the language, the member, the settings and the screen class.
 * This counts the changes of those.
 */
@Injectable({ providedIn: 'root' })
export class RedrawService {
  private readonly count = signal(0);
  /** A template or computed value that reads this is current again after every such change. */
  readonly changes = this.count.asReadonly();

  private readonly zone = inject(NgZone);
  private readonly platformService = inject(PlatformService);

  constructor() {
    const subscribeService = inject(SubscribeService);
    // Each stream first repeats its last value.
    const changes = events.map((key) => subscribeService.getObservable(key).pipe(skip(1)));
    merge(inject(TranslateService).onLangChange, ...changes).subscribe(() => this.raise());
    // A tablet may have been turned before this code came.
    this.platformService.updateLayout();
    this.zone.runOutsideAngular(() => window.addEventListener('resize', () => this.followScreen()));
  }

  /** Also called after a price refresh and an inventory change. */
  raise(): void {
    this.count.update((count) => count + 1);
  }

  private followScreen(): void {
    const before = this.platformService.platformClasses;
    this.platformService.updateLayout();
    if (this.platformService.platformClasses !== before) this.zone.run(() => this.raise());
  }
}

/** Called where an OnPush component is made: draws it again after every change that `RedrawService` counts. */
export function redrawWithApp(): void {
  const { changes } = inject(RedrawService);
  const view = inject(ChangeDetectorRef);
  effect(() => {
    changes();
    view.markForCheck();
  });
}
