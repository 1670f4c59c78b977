import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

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
  }
}
