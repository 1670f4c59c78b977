import { Component, type OnDestroy, type OnInit, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SpecicalPayService } from '../../../payment/framework/containers/specical-pay.service';
import { SanitizePipe } from '../../../ui/formatters/sanitize.pipe';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { PageBarComponent } from '../page-bar.component';

/** As long as a request may take. A frame that hangs tells nobody. */
const LONGEST_WAIT = 55_000;

/** The member's orders, as the web's ordering site shows them. */
@Component({
  selector: 'app-order-history-page',
  imports: [PageBarComponent, SanitizePipe, TranslatePipe],
  host: { class: 'ui-page bg-surface' },
  template: `
    @let heading = 'crm.ordering.order-history-page.order-history';
    <app-page-bar
      [heading]="heading"
      [back]="canBack()"
      [menu]="hasMenu()"
      (backClicked)="back()"
      (menuClicked)="showMenu()"
    />
    <iframe
      class="min-h-0 w-full flex-1"
      [title]="heading | translate"
      [src]="address | sanitize"
      (load)="endWait()"
    ></iframe>
  `,
})
export default class OrderHistoryPageComponent extends BaseCrmPage implements OnInit, OnDestroy {
  protected readonly address = this.frameAddress();

  private wait?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    void inject(SpecicalPayService).clearPendingOrder();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.superloading(true);
    this.wait = setTimeout(() => this.endWait(), LONGEST_WAIT);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.endWait();
  }

  protected endWait(): void {
    if (this.wait === undefined) return;
    clearTimeout(this.wait);
    this.wait = undefined;
    this.superloading(false);
  }

  private frameAddress(): string {
    const { configService } = this;
    const query = Object.entries({
      brand: this.context.brandId,
      page: 'brand-summary',
      session: configService.getSessionId(),
      embed: true,
      lang: configService.getLocale(),
    }).flatMap(([name, value]) => (value ? `${name}=${encodeURIComponent(value)}` : []));
    return `${configService.getApi()}/scan?${query.join('&')}`;
  }
}
