import { Component, EnvironmentInjector, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { provideAppDialogs } from '../../core/dialog/app-dialogs';
import { DialogService } from '../../core/dialog/dialog.service';

/** Frame of all login pages. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'flex h-full flex-col bg-surface' },
  template: '<router-outlet />',
})
export class LoginRootComponent {
  constructor() {
    provideAppDialogs(inject(DialogService), inject(EnvironmentInjector));
  }
}
