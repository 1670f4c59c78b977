import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';

@Component({
  selector: 'app-back-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-none' },
  template: `
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="'ux.action.back' | translate"
      (throttleClick)="backButtonClick.emit()"
    >
      <app-icon source="mat" name="arrow_back_ios" [size]="24" class="pl-2" />
    </button>
  `,
})
export class BackButtonComponent {
  readonly backButtonClick = output();
}
