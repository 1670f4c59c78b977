import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';

/** When a list of orders last changed, and the button that asks again. */
@Component({
  selector: 'app-last-update',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex h-11 flex-none items-center px-2' },
  template: `
    @if (isLoading()) {
      <span
        class="ui-spinner size-5 border-2"
        role="status"
        [attr.aria-label]="'global.please-wait' | translate"
      ></span>
    } @else {
      <p class="last-update ui-note">
        {{ 'byod.pages.order-detail-page.last-update-time' | translate }} {{ time() }}
      </p>
      @if (canRefresh()) {
        <button
          appIconButton="cached"
          class="text-brand-ink"
          size="20"
          label="ux.action.refresh"
          (click)="refresh.emit()"
        ></button>
      }
    }
  `,
})
export class LastUpdateComponent {
  readonly time = input.required<string>();
  readonly canRefresh = input(true);
  readonly isLoading = input(false);
  readonly refresh = output();
}
