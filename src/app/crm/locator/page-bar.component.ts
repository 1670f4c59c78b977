import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';
import { BackButtonComponent } from '../shell/back-button.component';

/** The bar of the locator and the ordering pages. */
@Component({
  selector: 'app-page-bar',
  imports: [BackButtonComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'contents' },
  template: `
    <header class="ui-top-bar">
      @if (back()) {
        <app-back-button (backButtonClick)="backClicked.emit()" />
      }
      @if (menu()) {
        <button appIconButton="menu" label="ux.action.menu" (click)="menuClicked.emit()"></button>
      }
      @if (heading()) {
        <h1>{{ heading() | translate }}</h1>
      }
    </header>
  `,
})
export class PageBarComponent {
  /** A text key, or the text itself. */
  readonly heading = input('');
  readonly back = input(false);
  readonly menu = input(false);
  readonly backClicked = output();
  readonly menuClicked = output();
}
