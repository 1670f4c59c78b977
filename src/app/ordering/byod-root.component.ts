import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { MenuManager } from '../engine/menu/menu-manager';

/** Frame of all ordering pages. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'contents' },
  template: '<router-outlet />',
})
export class ByodRootComponent {
  constructor() {
    // What only kiosks sell is not offered on guests' own devices.
    MenuManager.device = 'byod';
  }
}
