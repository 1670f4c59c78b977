import { booleanAttribute, Component, inject, input, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AppContext } from '../../../core/context/app-context';
import { NavParams } from '../../../core/routing/nav-params';
import { RoutingService } from '../../../core/routing/routing.service';
import { AgreementRecord, AgreementService } from '../../services/agreement.service';
import { screenParts } from '../screen-parts';
import { paymentIcon, paymentsWithIcon } from './payment-icons';

/** A thin strip under a page: the brand's agreements, the payment methods and the maker. */
@Component({
  selector: 'app-footer',
  imports: [screenParts],
  templateUrl: './footer.component.html',
  host: { class: 'block' },
})
export class FooterComponent implements OnInit {
  readonly showPaymentIcons = input(false, { transform: booleanAttribute });

  agreements: AgreementRecord[] = [];
  payments: string[] = [];

  protected readonly context = inject(AppContext);
  protected readonly paymentIcon = paymentIcon;
  private readonly agreementService = inject(AgreementService);
  private readonly route = inject(ActivatedRoute);
  private readonly routingService = inject(RoutingService);

  ngOnInit(): void {
    this.agreements = this.homeAgreements();
    this.payments = paymentsWithIcon(this.context.config?.data?.['paymentIcons']);
  }

  protected showAgreement(agreement: AgreementRecord): void {
    this.agreementService.showAgreement([agreement], 'home');
  }

  /** An agreement that names no moment belongs here too. */
  private homeAgreements(): AgreementRecord[] {
    const mode = new NavParams(this.routingService.getAuxInput(), this.route).get('mode') ?? '';
    const storeId = this.routingService.getQuery('storeId') ?? this.context.storeId;
    return ((this.context.agreements ?? []) as AgreementRecord[]).filter((agreement) =>
      this.agreementService.isAgreementValid(
        { ...agreement, trigger: agreement.trigger ?? ['home'] },
        'home',
        mode,
        storeId,
      ),
    );
  }
}
