import { ChangeDetectionStrategy, Component, type OnInit, signal } from '@angular/core';

@Component({
  selector: 'app-fingerprint-page',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <main class="test-sheet">
      <p>Fingerprint (&#64;fingerprintjs/fingerprintjs): {{ visitorId() }}</p>
      <p>Device UUID (device-uuid): {{ deviceUUID() }}</p>
    </main>
  `,
})
export class FingerprintPageComponent implements OnInit {
  readonly visitorId = signal('');
  readonly deviceUUID = signal('');

  ngOnInit(): void {
    import('@fingerprintjs/fingerprintjs')
      .then((library) => library.load({ monitoring: false }))
      .then((agent) => agent.get())
      .then(({ visitorId }) => this.visitorId.set(visitorId))
      .catch((error: unknown) => console.warn('The browser has no fingerprint', error));
    void import('device-uuid').then(({ DeviceUUID }) => this.deviceUUID.set(new DeviceUUID().get()));
  }
}
