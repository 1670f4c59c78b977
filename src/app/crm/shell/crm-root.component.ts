import { Component, EnvironmentInjector, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { provideAppDialogs } from '../../core/dialog/app-dialogs';
import { DialogService } from '../../core/dialog/dialog.service';

/** Frame of all member pages. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'contents' },
  template: '<router-outlet />',
})
export class CrmRootComponent {
  constructor() {
    const dialogService = inject(DialogService);
    provideAppDialogs(dialogService, inject(EnvironmentInjector));
    dialogService.dismissPreLoader();
  }
}
