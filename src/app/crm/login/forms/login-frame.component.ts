import { Component, ViewEncapsulation, booleanAttribute, inject, input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { SubBarComponent } from '../../../ui/widgets/frame/sub-bar.component';

/** The bar and the one column of a login page. The route's `options` can put the page on the brand's colour. */
@Component({
  selector: 'app-login-frame',
  imports: [SubBarComponent],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'ui-page bg-surface', '[class.frame-reverse]': 'asked ?? reverse()' },
  template: `
    @if (undo(); as undo) {
      <app-sub-bar data-back [title]="heading()" [close]="close()" (backed)="undo()" />
    } @else {
      <app-sub-bar [title]="heading()" [back]="back()" [close]="close()" />
    }
    <div class="ui-body">
      <div class="mx-auto flex min-h-full max-w-[448px] flex-col px-6 pb-6"><ng-content /></div>
    </div>
  `,
  styleUrl: './login-frame.component.css',
})
export class LoginFrameComponent {
  readonly heading = input('');
  readonly back = input(true, { transform: booleanAttribute });
  readonly close = input(false, { transform: booleanAttribute });
  /** A step within the page, which the arrow and the phone's Back take back before they leave it. */
  readonly undo = input<(() => void) | null>();
  /** Where the route says nothing. */
  readonly reverse = input(false, { transform: booleanAttribute });

  protected readonly asked: boolean | undefined =
    inject(ActivatedRoute).snapshot.data['options']?.inputPageUsePrimaryColorBackground;
}
