import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { RoutingService } from '../../core/routing/routing.service';
import { screenParts } from '../../ui/widgets/screen-parts';

/** The `title` and `message` of the modal's opener. */
@Component({
  selector: 'app-notice',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [title]="notice?.title || (defaultTitle() | translate)" />
    <p class="ui-body px-4 pb-6 text-base whitespace-pre-line">{{ notice?.message }}</p>
  `,
})
export class NoticeComponent {
  /** A text key. */
  readonly defaultTitle = input.required<string>();

  protected readonly notice = inject(RoutingService).getAuxInput<{ title?: string; message?: string }>();
}

@Component({
  selector: 'app-terms-page',
  imports: [NoticeComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-notice defaultTitle="directory.pages.agreement-detail-page.title" />',
})
export class TermsPageComponent {}

@Component({
  selector: 'app-warning-page',
  imports: [NoticeComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-notice defaultTitle="directory.pages.warning-page.title" />',
})
export class WarningPageComponent {}
