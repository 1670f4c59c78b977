import { Component, inject, input, output, signal } from '@angular/core';
import { pictureOf } from '../../core/config/picture-address';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { imageExists } from '../../ui/widgets/nav-bar/bag-picture';
import { SearchButtonComponent } from '../../ui/widgets/nav-bar/search-button.component';
import { UserButtonComponent } from '../../ui/widgets/account/user-button.component';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Menu, logo, search, account and the bag with the number of dishes in the cart. */
@Component({
  selector: 'app-ph-header',
  imports: [SearchButtonComponent, UserButtonComponent, screenParts],
  host: { class: 'ui-top-bar gap-0' },
  template: `
    <button appIconButton="menu" label="buttons.menu" (click)="menu.emit()"></button>
    @let name = context.brand | i18n: context.userLang;
    @if (hasLogo) {
      <h1 class="me-auto w-18 flex-none p-0">
        <app-img imgName="logo" constrain="contain" [content]="context.brand" [ratio]="4 / 3" [alt]="name" />
      </h1>
    } @else {
      <h1>{{ name }}</h1>
    }
    <app-search-button [brandId]="context.brandId" [storeId]="storeId()" [mode]="mode()" />
    @if (memberContext.crmAvailable()) {
      <app-user-button />
    }
    <button type="button" class="icon-button relative" (click)="bag.emit()">
      <span class="sr-only">{{ 'ux.nav-bar.cart' | translate }}</span>
      <span class="w-5"><app-img constrain="contain" [src]="bagImageUrl()" [ratio]="100 / 130" /></span>
      @if (totalCart()) {
        <span
          class="center absolute top-0.5 right-0.5 h-4.5 min-w-4.5 rounded-full bg-bad px-1 text-xs font-semibold text-white ring ring-white"
        >
          {{ totalCart() }}
        </span>
      }
    </button>
  `,
})
export class PhHeaderComponent {
  readonly storeId = input<number | string | null>();
  readonly mode = input<string | null>();
  readonly totalCart = input<number>();

  readonly menu = output();
  readonly bag = output();

  protected readonly context = inject(AppContext);
  protected readonly memberContext = inject(MemberContext);
  protected readonly hasLogo = !!pictureOf(this.context.brand?.images, 'logo');
  protected readonly bagImageUrl = signal<string | null>(null);

  constructor() {
    const bag = `assets/images/${this.context.brandId}/bag`;
    void imageExists(`${bag}.png`).then((exists) => this.bagImageUrl.set(`${bag}.${exists ? 'png' : 'svg'}`));
  }
}
