import { Injectable, inject } from '@angular/core';
import { merge } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { FollowStore } from '../../engine/store-entry/follow-store';

const MINUTE = 60_000;

/** An order that nobody has looked at for long has a deadline. Nothing happens when it passes: the checkout asks. */
@Injectable({ providedIn: 'root' })
export class OrderTimerService {
  /** Minutes. */
  forceRefreshInterval = 60;
  maxTimestamp: Date | null = null;

  private readonly settingManager = inject(SettingManager);

  constructor() {
    const { renewed, halted } = inject(FollowStore);
    // With the prices of now it is as good as new.
    merge(renewed, halted).subscribe(() => this.startTimer());
  }

  /** Starts the full interval again. */
  startTimer(): void {
    if (!this.isOrderTimeoutSet()) {
      this.maxTimestamp = null;
      return;
    }
    this.forceRefreshInterval = Number(this.settingManager.get('menu.forceRefreshInterval', 60));
    this.maxTimestamp = new Date(Date.now() + this.forceRefreshInterval * MINUTE);
    console.log('timer start/restarted with max timestamp = ', this.maxTimestamp);
  }

  /** Whether orders have a deadline here, not whether one is running. */
  isOrderTimeoutSet(): boolean {
    return this.settingManager.get('disableOrderTimeout', false) !== true;
  }

  isOrderTimeout(): boolean {
    return !!this.maxTimestamp && Date.now() > this.maxTimestamp.getTime();
  }
}
