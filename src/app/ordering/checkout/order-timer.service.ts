import { Injectable, inject } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';

const MINUTE = 60_000;

/** Gives an order a deadline. Nothing happens when it passes; the checkout asks. */
@Injectable({ providedIn: 'root' })
export class OrderTimerService {
  /** Minutes. */
  forceRefreshInterval = 60;
  maxTimestamp: Date | null = null;

  private readonly settingManager = inject(SettingManager);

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
