import { Component } from '@angular/core';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { MaskedJsonPipe } from '../masked-json';
import { RuntimeFactsComponent } from './runtime-facts.component';
import { ShellTestPage } from './shell-test-page';

@Component({
  selector: 'app-kiosk-page',
  imports: [AppNavBarComponent, MaskedJsonPipe, RuntimeFactsComponent],
  template: `
    <app-nav-bar title="HELLO" back language user />
    <main class="test-sheet">
      <h1>Kiosk Test Page</h1>
      <app-runtime-facts />
      <p>Native: {{ native }}</p>
      <p>Channel: {{ channel }}</p>
      <p>Current Lang: {{ t.getCurrentLang() }}</p>
      <pre>Response: {{ response() | maskedJson }}</pre>
      <button type="button" class="ui-btn ui-btn-secondary ui-btn-small" (click)="echo()">Echo</button>
    </main>
  `,
})
export class KioskPageComponent extends ShellTestPage {}
