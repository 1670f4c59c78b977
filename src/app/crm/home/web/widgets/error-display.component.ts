import { Component, computed, input } from '@angular/core';
import { screenParts } from '../../../../ui/widgets/screen-parts';
import { BaseHomeComponent } from '../base-home-component';

const ERRORS: Partial<Record<string, { picture: string; title: string; text: string }>> = {
  sessionExpired: {
    picture: 'assets/images/no-menu.svg',
    title: 'byod.components.no-service.session-expired',
    text: 'byod.components.no-service.thanks-for-dining',
  },
  invalidQRCode: {
    picture: 'assets/images/no-mode.svg',
    title: 'byod.components.no-service.invalidQRCode',
    text: 'byod.components.no-service.tryAgain',
  },
};

/** Stands in the place of a home page that takes no orders. */
@Component({
  selector: 'app-error-display',
  imports: [screenParts],
  host: { class: 'block h-full' },
  template: `
    @if (error(); as error) {
      @let params = { brandName: context.brand | i18n: context.userLang };
      <app-state
        kind="empty"
        [picture]="error.picture"
        [title]="error.title | translate: params"
        [text]="error.text | translate: params"
      />
    }
  `,
})
export class ErrorDisplayComponent extends BaseHomeComponent {
  readonly errorType = input<string>();

  protected readonly error = computed(() => ERRORS[this.errorType() ?? '']);
}
