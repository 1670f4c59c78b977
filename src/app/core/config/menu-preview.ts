import { Injectable, inject } from '@angular/core';
import { Owners } from '../events/owners';

/** The mode and time in which staff look at a menu. It ends with their visit. */
@Injectable({ providedIn: 'root' })
export class MenuPreview {
  debugMode?: string;
  debugTime?: number;
  /** When the table was opened. */
  debugSpotOpenTime?: number;

  constructor() {
    inject(Owners).onEnd('table', () => this.set());
  }

  set(mode?: string, time?: number, spotOpenTime?: number): void {
    this.debugMode = mode;
    this.debugTime = time;
    this.debugSpotOpenTime = spotOpenTime;
  }
}
