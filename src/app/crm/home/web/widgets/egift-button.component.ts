import { Component, input, output } from '@angular/core';
import { BaseHomeComponent, Id } from '../base-home-component';
import { OrderBlockComponent } from '../splash/order-block.component';

/** Starts ordering at the store that sells the brand's gifts. */
@Component({
  selector: 'app-egift-button',
  imports: [OrderBlockComponent],
  host: { class: 'block' },
  template: `
    <app-order-block
      picture="egift-button-bg"
      label="home.brand-page.send-gift"
      [secondary]="true"
      [ready]="ready()"
      [failed]="session()"
      (ordered)="orderClicked()"
    />
  `,
})
export class EgiftButtonComponent extends BaseHomeComponent {
  /** The first one counts. */
  readonly egiftStore = input<{ id: Id }[]>();
  readonly storeMode = input(false);
  readonly ready = input(true);
  /** The page has failed to load. */
  readonly session = input<boolean>();
  readonly storeMissing = output();

  private readonly brandId = this.navParams.get('brandId');

  orderClicked(storeId = this.egiftStore()?.[0]?.id): void {
    if (!storeId) return this.storeMissing.emit();
    if (!this.ready()) return;
    if (this.session()) return location.reload();
    this.routingService.orderNowHandle({
      storeMode: this.storeMode(),
      storeId,
      mode: 'web',
      isModePicked: true,
      brandId: this.brandId,
    });
  }
}
