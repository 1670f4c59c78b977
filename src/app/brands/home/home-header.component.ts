import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { screenParts } from '../../ui/widgets/screen-parts';

/** The top bar of a brand's home: menu, logo and inbox. Content takes the place of the inbox. */
@Component({
  selector: 'app-home-header',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-top-bar justify-between', role: 'banner' },
  template: `
    @let name = context.brand | i18n: context.userLang;
    <button appIconButton="menu" label="buttons.menu" size="20" (click)="menu.emit()"></button>
    <h1 class="w-20 flex-none p-0">
      <app-img
        imgName="logo"
        constrain="contain"
        [src]="logo()"
        [content]="logo() ? null : context.brand"
        [ratio]="2"
        [alt]="name"
      />
    </h1>
    <ng-content>
      <div class="size-11 flex-none">
        @if (hasMembers) {
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="'app.tabs.inbox' | translate"
            (click)="inbox.emit()"
          >
            @if (inboxIcon(); as icon) {
              <app-icon [name]="icon" [size]="19" />
            } @else {
              <app-icon source="mat" name="mail_outline" [size]="20" />
            }
          </button>
        }
      </div>
    </ng-content>
  `,
})
export class HomeHeaderComponent {
  /** A picture in place of the brand's logo. */
  readonly logo = input<string>();
  /** A symbol of the sprite file. */
  readonly inboxIcon = input<string>();

  readonly menu = output();
  readonly inbox = output();

  protected readonly context = inject(AppContext);
  /** Nobody else has an inbox. */
  protected readonly hasMembers = inject(MemberContext).crmAvailable();
}
