import { Component, ViewEncapsulation, booleanAttribute, inject, input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { MemberContext } from '../../../core/context/member-context';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** The bar and the one column of a login page. The route's `options` can put the page on the brand's colour. */
@Component({
  selector: 'app-login-frame',
  imports: [screenParts],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'ui-page bg-surface', '[class.frame-reverse]': 'asked ?? reverse()' },
  template: `
    @if (undo(); as undo) {
      <app-sub-bar data-back [title]="heading()" [close]="close()" (backed)="undo()" />
    } @else {
      <app-sub-bar [title]="heading()" [back]="back()" [close]="close()" />
    }
    <div class="ui-body">
      <div class="mx-auto flex min-h-full max-w-[448px] flex-col px-6 pb-6">
        @if (signUp() && !memberContext.canRegister()) {
          <app-state
            class="my-auto"
            kind="empty"
            [text]="'crm.login.login-page.register-closed' | translate"
          />
        } @else {
          <ng-content />
        }
      </div>
    </div>
  `,
  styleUrl: './login-frame.component.css',
})
export class LoginFrameComponent {
  readonly heading = input('');
  readonly back = input(true, { transform: booleanAttribute });
  readonly close = input(false, { transform: booleanAttribute });
  /** Makes new members: shown only while the programme takes some. */
  readonly signUp = input(false, { transform: booleanAttribute });
  /** A step within the page, which the arrow and the phone's Back take back before they leave it. */
  readonly undo = input<(() => void) | null>();
  /** Where the route says nothing. */
  readonly reverse = input(false, { transform: booleanAttribute });

  protected readonly memberContext = inject(MemberContext);
  protected readonly asked: boolean | undefined =
    inject(ActivatedRoute).snapshot.data['options']?.inputPageUsePrimaryColorBackground;
}
