/*
 * Holds one Google Pay request for the whole app and checks whether the device can pay with it.
 * `initGooglePayRequest` stores the card method and the price; the getters, `getConfiguration` and
 * both availability checks read that shared state. Until it is filled there are no card methods
 * and the price is 1.00 HKD, and a later fill replaces the earlier one.
 */
import { Injectable } from '@angular/core';
import { gateways } from '../../../core/config/gateways';
import { KolvexSdk } from '../../../core/platform/kolvex-sdk';
import { loadOnce } from '../../../core/platform/load-once';
import { GooglePay } from '../../../device/native/payment-plugins';
import type { PaymentConfig } from '../../../model/order/payment';
import { GooglePayClient } from './google-pay-client';
import {
  API_VERSION,
  type CardMethod,
  DEFAULT_NETWORKS,
  type GooglePayRequest,
  type Transaction,
  cardMethod,
  finalPrice,
  listOf,
} from './google-pay-request';

/** The request for a gateway that takes Google's token as it is. Whoever uses it fills it first. */
@Injectable({ providedIn: 'root' })
export class GooglePayRequestService {
  readonly getClient = loadOnce(() => GooglePayClient.load('PRODUCTION'));

  private methods: CardMethod[] = [];
  private transaction = finalPrice(1);

  /**
   * Without a config the previous request stays untouched, price included. A price of 12.5 in
   * `sgd` is stored as `12.50` and `SGD`.
   */
  initGooglePayRequest(config: PaymentConfig | null | undefined, price = 1, currency?: string): void {
    if (!config) return;
    const { gateway = '', merchantId = '', allowedAuthMethods, allowedCardNetworks } = config;
    // Networks given as the text `VISA, JCB` become two entries; a missing or empty list takes the
    // default.
    this.methods = [
      cardMethod(
        listOf(allowedAuthMethods, ['CRYPTOGRAM_3DS']),
        listOf(allowedCardNetworks, DEFAULT_NETWORKS),
        {
          gateway,
          gatewayMerchantId: String(merchantId),
        },
      ),
    ];
    this.transaction = finalPrice(price, currency);
  }

  getAllowedPaymentMethods(): CardMethod[] {
    return this.methods;
  }

  getTransaction(): Transaction {
    return this.transaction;
  }

  getConfiguration(): GooglePayRequest {
    return {
      ...API_VERSION,
      merchantInfo: { merchantId: gateways.googleMerchantId },
      allowedPaymentMethods: this.methods,
      transactionInfo: this.getTransaction(),
    };
  }

  /** In the browser. Fails when Google's script does not load. */
  async canUseGooglePay(): Promise<{ result: boolean }> {
    const { methods } = this;
    return (await this.getClient()).isReadyToPay(methods);
  }

  /** In the phone app. */
  async isAvailableGoogleSdk(): Promise<{ result: boolean }> {
    const allowedPaymentMethods = this.methods;
    // When the app's bridge fails to answer, production is assumed. A failing native check counts
    // as not available, so this method does not reject for either.
    const { isPrd } = await KolvexSdk.getIsProductionEnvironment().catch(() => ({ isPrd: true }));
    return GooglePay.checkNativeGooglePay({ allowedPaymentMethods, ENVIRONMENT_PRODUCTION: isPrd }).catch(
      () => ({
        result: false,
      }),
    );
  }
}
