import { Injectable, NgZone, inject } from '@angular/core';
import { BrowserService } from '../core/platform/browser.service';
import { inShell } from '../core/platform/shell';
import { LocalStorageHelper } from '../core/storage/local-storage-helper';

export interface GpsReading {
  latitude: number;
  longitude: number;
}

const timeout = 10_000;

/** Where the device is. */
@Injectable({ providedIn: 'root' })
export class LocationService {
  private readonly browserService = inject(BrowserService);
  private readonly zone = inject(NgZone);

  /**
   * Answers once: with a reading, or with nothing where the guest or the device gives none. One that the device has kept will do,
   * unless the guest asks where they are now.
   */
  getGps(callback: (reading: GpsReading | null) => void, now = false): void {
    const answer = (reading: GpsReading | null) => this.zone.run(() => callback(reading));
    if (!navigator.geolocation) return answer(null);
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => {
        const reading = { latitude: rounded(coords.latitude), longitude: rounded(coords.longitude) };
        LocalStorageHelper.setLocal('lastGps', reading);
        answer(reading);
      },
      (error) => {
        console.log('No position:', error.message);
        answer(null);
      },
      { timeout, maximumAge: now ? 0 : Infinity, enableHighAccuracy: this.browserService.isAndroid() },
    );
  }

  /** The phone shell asks ahead of the first reading; a browser asks by itself. */
  async requestPermissions(): Promise<void> {
    if (!inShell()) return;
    try {
      const { Geolocation } = await import('@capacitor/geolocation');
      const answer = await Geolocation.requestPermissions({ permissions: ['location', 'coarseLocation'] });
      console.log('Location:', answer.location);
    } catch (error) {
      console.warn('Cannot ask for the location', error);
    }
  }
}

/** Four decimals are some ten metres. */
function rounded(degrees: number): number {
  return Math.round(degrees * 10_000) / 10_000;
}
