import { Component, OnInit, inject } from '@angular/core';
import { DirectoryService } from '../../../directory/directory.service';
import { BasePage } from '../../../ui/bases/base-page';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { NoServiceComponent } from './no-service.component';

/** Says why nothing can be ordered in a food court now. */
@Component({
  selector: 'app-no-service-page',
  imports: [AppContainerLayoutComponent, AppNavBarComponent, NoServiceComponent],
  template: `
    <app-container-layout>
      <app-nav-bar nav [menu]="true" [language]="true" [user]="true" [back]="true" />
      <app-no-service center [errorType]="code" />
    </app-container-layout>
  `,
})
export default class NoServicePageComponent extends BasePage implements OnInit {
  code?: string;

  private readonly directoryService = inject(DirectoryService);

  override ngOnInit(): void {
    super.ngOnInit();
    this.code = this.navParams.get('code');
    if (this.code === 'courtClosed') this.refreshCourt();
  }

  /** The record of the start may lack the message that the court has put up since. */
  private refreshCourt(): void {
    this.directoryService.getCourtMenu().subscribe({
      next: (court) => {
        // The guest may have gone on to another court.
        if (String(court.id) === String(this.context.courtId)) this.context.court = court;
      },
      error: (error: unknown) => console.warn('The court could not be loaded', error),
    });
  }
}
