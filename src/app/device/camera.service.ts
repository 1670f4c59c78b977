import { Injectable, NgZone, inject } from '@angular/core';
import { inShell } from '../core/platform/shell';
import { shellPlugin } from '../core/platform/shell-plugin';
import { withPlugin } from './native/shell-plugins';

/** What a scanner read; `content` is the text of the code. */
export interface ScanResult {
  content?: string;
  [field: string]: unknown;
}

const Scan = shellPlugin<{ scan(options: Record<string, unknown>): Promise<ScanResult> }>('Scan', {
  scan: () => Promise.reject(new Error('Web Method not implemented.')),
});

/** Reads codes with the camera. */
@Injectable({ providedIn: 'root' })
export class CameraService {
  private readonly zone = inject(NgZone);
  private running = new AbortController();

  /** The maker's own scanner; answers once, and only in the phone shell. */
  scan(callback: (result: ScanResult) => void, options: Record<string, unknown> = {}): void {
    Scan.scan(options).then(
      (result) => this.zone.run(() => callback(result)),
      (error: unknown) => console.log('Nothing scanned:', error),
    );
  }

  /**
   * Reads QR codes. The shell shows the camera behind the page and stops at the first code; a browser shows it in the element
   * `qr-code-reader` and reads on until it is told to stop.
   */
  startScan(onResult: (result: ScanResult) => void, onRefused?: () => void, onFailed?: () => void): void {
    this.stopScan();
    const { signal } = (this.running = new AbortController());
    const scan = inShell() ? this.scanInShell(signal, onResult) : this.scanInPage(signal, onResult);
    scan.then(
      (allowed) => {
        if (!allowed && !signal.aborted) this.zone.run(() => onRefused?.());
      },
      (error: unknown) => {
        console.warn('Cannot scan', error);
        if (signal.aborted) return;
        this.stopScan();
        this.zone.run(() => onFailed?.());
      },
    );
  }

  stopScan(): void {
    this.running.abort();
  }

  private async scanInShell(signal: AbortSignal, onResult: (result: ScanResult) => void): Promise<boolean> {
    const allowed = await withPlugin('BarcodeScanner', async (scanner) => {
      const { granted } = await scanner.checkPermission({ force: true });
      if (!granted || signal.aborted) return !!granted;
      signal.addEventListener('abort', () => {
        void Promise.allSettled([scanner.showBackground(), scanner.stopScan()]);
      });
      await scanner.hideBackground();
      let result: ScanResult = {};
      while (!signal.aborted && !result.content)
        result = await scanner.startScan({ targetedFormats: ['QR_CODE'] });
      if (signal.aborted) return true;
      this.stopScan();
      this.zone.run(() => onResult(result));
      return true;
    });
    return allowed ?? true;
  }

  private async scanInPage(signal: AbortSignal, onResult: (result: ScanResult) => void): Promise<boolean> {
    const place = document.getElementById('qr-code-reader');
    if (!place || !navigator.mediaDevices) {
      console.log('Nowhere to scan in this page');
      return true;
    }
    const { scanInPage } = await import('./page-scanner');
    const found = (content: string) => {
      if (!signal.aborted) this.zone.run(() => onResult({ content }));
    };
    return this.zone.runOutsideAngular(() => scanInPage(place, signal, found));
  }
}
