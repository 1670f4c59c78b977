import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { StrayTaps } from './stray-taps';

/** Frame of all ordering dialogs. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'block h-full' },
  template: '<router-outlet />',
})
export class DialogRootComponent {
  constructor() {
    console.log('byod dialog root constructor');
    inject(StrayTaps);
  }
}
