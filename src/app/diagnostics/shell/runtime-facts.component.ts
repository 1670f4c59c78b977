/*
 * Shows facts about the running page for reading off the screen. The address, the agent and the
 * worker support are read once, when the component is created, so a later change of the address
 * does not show here.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { withoutSession } from '../../model/links';
import { pageGlobal } from '../../model/page-global';
import { PwaService } from './pwa.service';

/** Where the page runs. */
@Component({
  selector: 'app-runtime-facts',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'contents' },
  template: `
    <p>URL: {{ localUrl }}</p>
    <p>Version: {{ kolvex.version }}</p>
    <p>Agent: {{ agent }}</p>
    <p>HAVE SERVICE WORKER: {{ haveServiceWorker }}</p>
  `,
})
export class RuntimeFactsComponent {
  readonly localUrl = withoutSession(location.href);
  readonly kolvex = pageGlobal();
  readonly agent = navigator.userAgent;
  readonly haveServiceWorker = inject(PwaService).haveServiceWorker();
}
