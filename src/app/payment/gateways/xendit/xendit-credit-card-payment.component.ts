import { Component, type OnDestroy, type OnInit } from '@angular/core';
import { gateways } from '../../../core/config/gateways';
import type { DialogHandle } from '../../../core/dialog/dialog-controller';
import type { PaymentCharge } from '../../../model/order/payment';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { loadOutsideGlobal } from '../../framework/base/outside-script';
import {
  BaseCardEntryComponent,
  cardEntryImports,
} from '../../framework/card-entry/base-card-entry.component';
import { SecureVerifyDialogComponent } from '../../framework/cards/secure-verify-dialog.component';
import type { TokenRequest, XenditAnswer, XenditCallback, XenditScript } from './xendit-script';

const loadXendit = () => loadOutsideGlobal<XenditScript>(gateways.scripts.xendit, 'Xendit');

/** A card by Xendit's token. Its script runs 3-D Secure before the order is posted. */
@Component({
  selector: 'app-xendit-credit-card-payment',
  imports: [cardEntryImports],
  templateUrl: '../../framework/card-entry/card-entry-form.html',
})
export default class XenditCreditCardPaymentComponent
  extends BaseCardEntryComponent
  implements OnInit, OnDestroy
{
  static preloadScript_static = loadXendit;

  override paymentConfig = this.findPaymentConfig({ gateway: 'xendit', method: 'creditcard' });

  protected readonly componentClassKey = '-xendit';
  protected override readonly title = 'pay.components.xendit.xendit-credit-card-payment.title';

  private verifyDialog?: DialogHandle;
  /** The script may still answer for a try that the guest has given up. */
  private lastTry = 0;

  override ngOnInit(): void {
    super.ngOnInit();
    this.listenCalculateJson();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.closeDialog();
  }

  async startPayment(ok: PaymentStarted): Promise<void> {
    const ownTry = ++this.lastTry;
    const xendit = await loadXendit().catch(() => null);
    if (!xendit) return this.showUnavailable();
    xendit.setPublishableKey(String(this.paymentConfig['publicKey'] ?? ''));

    const { savedCard, isSavedCard: tokenize } = this;
    const onAnswer = (next: (answer: XenditAnswer) => void): XenditCallback =>
      this.inZone((error, answer) => {
        if (ownTry !== this.lastTry) return;
        if (error) this.showFailure(error.message, '');
        else next(answer ?? {});
      });
    const follow = (answer: XenditAnswer, fields: PaymentCharge) => {
      const charge = this.makeCharge({ ...fields, tokenize });
      if (savedCard) delete charge.tokenize;
      this.xenditStatusAction(answer, () => ok({ async: false, charge }));
    };
    const authenticate = (tokenId: string) =>
      xendit.card.createAuthentication(
        { amount: this.getPostPrice(), token_id: tokenId },
        onAnswer((answer) => follow(answer, { tokenId, authenticationId: answer.id })),
      );

    if (savedCard) return authenticate(savedCard.value ?? '');
    xendit.card.createToken(
      this.tokenRequest(),
      onAnswer((token) =>
        token.id && tokenize ? authenticate(token.id) : follow(token, { tokenId: token.id }),
      ),
    );
  }

  private tokenRequest(): TokenRequest {
    const { number, month, year, cvv } = this.creditcard;
    return {
      amount: this.getPostPrice(),
      card_number: number,
      card_exp_month: month,
      card_exp_year: year,
      card_cvn: cvv,
      is_multiple_use: this.isSavedCard,
      currency: '',
      on_behalf_of: this.paymentConfig['forUserId'] as string | undefined,
    };
  }

  private xenditStatusAction(
    { status, payer_authentication_url: url }: XenditAnswer,
    post: () => void,
  ): void {
    if (status === 'APPROVED' || status === 'VERIFIED') {
      this.closeDialog();
      post();
    } else if (status === 'IN_REVIEW' && url) {
      this.closeDialog();
      this.dialogService.superloading(false);
      this.verifyDialog = this.dialogService.openComponent(
        SecureVerifyDialogComponent,
        { url },
        { panelClass: 'exidit-verify' },
      );
    } else if (status === 'FRAUD') this.showFailure('Payment fraud, please try again', '');
    else if (status === 'FAILED') this.showFailure('Payment failed, please try again', '');
    else this.showUnavailable();
  }

  private closeDialog(): void {
    this.verifyDialog?.close();
    this.verifyDialog = undefined;
  }
}
