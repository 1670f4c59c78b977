import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';

@Component({
  selector: 'app-back-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-none' },
  template: `
    <button
      appIconButton="arrow_back_ios"
      label="ux.action.back"
      (throttleClick)="backButtonClick.emit()"
    ></button>
  `,
})
export class BackButtonComponent {
  readonly backButtonClick = output();
}
