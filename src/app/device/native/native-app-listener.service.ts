import { Injectable, NgZone, inject } from '@angular/core';
import { inShell } from '../../core/platform/shell';

/** What the host's ordering browser hands back when it closes. */
export interface FinishData {
  closedData?: {
    /** Opens the order that was placed. */
    toAppDetailPage?: boolean;
    orderId?: number | string;
    storeId?: number | string;
    /** The member as JSON text. */
    byodMemberStr?: string;
  };
}

/** Anything that wants to hear of the shell's events has some of these. */
export interface AppListener {
  listenerId?: number;
  onAppUrlOpen?(url: string): void;
  onAappStateChange?(state: { isActive: boolean }): void;
  onCoreFinishData?(result: FinishData): void;
  onAppHomePage?(): void;
  onAppRewardPage?(): void;
}

const FIRST_ID = 100;

/** Passes the shell's events on to whoever asked for them. */
@Injectable({ providedIn: 'root' })
export class NativeAppListenerService {
  // One registry: features may provide an instance of their own, and their listeners must hear everything.
  private static readonly listeners = new Map<number, AppListener>();
  private static nextId = FIRST_ID;
  private static isListening = false;

  private readonly zone = inject(NgZone);

  setAppLinkListener(owner: AppListener): number {
    const id = NativeAppListenerService.nextId++;
    NativeAppListenerService.listeners.set(id, owner);
    owner.listenerId = id;
    void this.listenToShell();
    return id;
  }

  unsubscribe(id?: number): void {
    if (id !== undefined && !NativeAppListenerService.listeners.delete(id)) {
      console.warn('No app listener has the id', id);
    }
  }

  fireAppHomePage(): void {
    this.tell((owner) => owner.onAppHomePage?.());
  }

  fireAppRewardPage(): void {
    this.tell((owner) => owner.onAppRewardPage?.());
  }

  fireFinishData(result: FinishData): void {
    this.tell((owner) => owner.onCoreFinishData?.(result));
  }

  private async listenToShell(): Promise<void> {
    if (NativeAppListenerService.isListening || !inShell()) return;
    NativeAppListenerService.isListening = true;
    const { App } = await import('@capacitor/app');
    await App.addListener('appUrlOpen', ({ url }) => this.tell((owner) => owner.onAppUrlOpen?.(url)));
    await App.addListener('appStateChange', (state) =>
      this.tell((owner) => owner.onAappStateChange?.(state)),
    );
  }

  private tell(call: (owner: AppListener) => void): void {
    this.zone.run(() => [...NativeAppListenerService.listeners.values()].forEach(call));
  }
}
