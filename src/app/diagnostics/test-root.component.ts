/*
 * Shows the routed test pages in an outlet and prepares what they share: on construction it
 * dismisses the preloader and sets up the app's dialogs with its own environment injector. The
 * styles are not encapsulated, because the routed pages are components of their own and scoped
 * styles would not reach a class in their templates.
 */
import { Component, EnvironmentInjector, ViewEncapsulation, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { provideAppDialogs } from '../core/dialog/app-dialogs';
import { DialogService } from '../core/dialog/dialog.service';

/** Frame of all test pages; it brings the one class that they share. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'contents' },
  encapsulation: ViewEncapsulation.None,
  template: '<router-outlet />',
  styles: `
    @layer components {
      .test-sheet {
        display: flex;
        flex-direction: column;
        align-items: flex-start;
        gap: 12px;
        min-height: 100%;
        padding: 16px;
        background: var(--surface);
        overflow-wrap: anywhere;
        user-select: text;

        h1 {
          font-size: 20px;
          font-weight: 600;
        }
        pre {
          font-size: 13px;
          white-space: pre-wrap;
        }
      }
    }
  `,
})
export class TestRootComponent {
  constructor() {
    console.log('Test Root Component constructor');
    // inject works here because a constructor runs in an injection context; it would throw in a
    // later callback.
    const dialogService = inject(DialogService);
    dialogService.dismissPreLoader();
    provideAppDialogs(dialogService, inject(EnvironmentInjector));
  }
}
