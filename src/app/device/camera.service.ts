import { Injectable } from '@angular/core';

/** What a scanner read; `content` is the text of the code. */
export interface ScanResult {
  content?: string;
  [field: string]: unknown;
}

/** Reads codes with the camera. Without the phone shell there is no scanner, and the callbacks are not called. */
@Injectable({ providedIn: 'root' })
export class CameraService {
  /** The maker's own scanner; answers once. */
  scan(_callback: (result: ScanResult) => void, _options: Record<string, unknown> = {}): void {
    console.log('No scanner in this browser');
  }

  /** Reads QR codes until one has content; asks for the camera first. */
  startScan(_callback: (result: ScanResult) => void, _onRefused?: () => void): void {
    console.log('No scanner in this browser');
  }

  stopScan(): void {}
}
