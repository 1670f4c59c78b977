/*
 * Builds the page's web manifest from the one in the page global, puts it on the link element as a
 * blob, and keeps the browser's install event until promptHome shows it. setWebManifest starts the
 * listening itself once the manifest is in place; until the event has arrived, promptHome returns
 * without doing anything.
 */
import { Injectable, inject } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { type PageGlobal, pageGlobal } from '../../model/page-global';

interface InstallPrompt extends Event {
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>;
  prompt(): Promise<void>;
}

/** Lets the browser put the brand on the home screen. */
@Injectable({ providedIn: 'root' })
export class PwaService {
  /** The browser has offered an install prompt. */
  supported = false;
  manifest?: PageGlobal['manifest'];
  deferredPrompt?: InstallPrompt;

  private readonly platformService = inject(PlatformService);

  haveServiceWorker(): boolean {
    return 'serviceWorker' in navigator;
  }

  setWebManifest(): void {
    // The stored manifest doubles as a mark that the work is done, so a second call neither makes
    // another blob nor adds another listener.
    if (this.manifest || !this.haveServiceWorker() || this.platformService.isAliApp()) return;
    const source = pageGlobal().manifest;
    const link = document.querySelector<HTMLLinkElement>('#dy-manifest');
    if (!source?.scope || !link) return;
    // Paths would be read against the blob's own address.
    const { origin } = location;
    // With scope "/a/" and no start_url, both scope and start_url become the origin followed by
    // "/a/".
    this.manifest = {
      ...source,
      scope: origin + source.scope,
      start_url: origin + (source.start_url ?? source.scope),
    };
    link.href = URL.createObjectURL(new Blob([JSON.stringify(this.manifest)], { type: 'application/json' }));
    this.listen();
  }

  listen(): void {
    window.addEventListener('beforeinstallprompt', (event) => {
      this.supported = true;
      // Holds back the browser's own prompt, so that it appears when promptHome asks for it.
      event.preventDefault();
      this.deferredPrompt = event as InstallPrompt;
    });
  }

  async promptHome(): Promise<void> {
    const kept = this.deferredPrompt;
    if (!kept) return;
    // A prompt shows only once.
    this.deferredPrompt = undefined;
    await kept.prompt();
    const { outcome } = await kept.userChoice;
    console.log(outcome === 'accepted' ? 'User accepted the A2HS prompt' : 'User dismissed the A2HS prompt');
  }
}
