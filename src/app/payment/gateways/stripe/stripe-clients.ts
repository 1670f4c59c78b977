import { Injectable, inject } from '@angular/core';
import type { Stripe, StripeConstructor, StripeElementLocale } from '@stripe/stripe-js';
import { gateways } from '../../../core/config/gateways';
import { AppContext } from '../../../core/context/app-context';
import { loadOutsideGlobal } from '../../framework/base/outside-script';

const locales: Record<string, string | undefined> = { zh: 'zh-TW', 'zh-cn': 'zh' };

/** One client for each key and language: a key stands for an account, and tokens must not reach another. */
@Injectable({ providedIn: 'root' })
export class StripeClients {
  private readonly context = inject(AppContext);
  private readonly clients = new Map<string, Stripe>();

  /** Fails when Stripe's script does not load. */
  async get(key: string): Promise<Stripe> {
    const create = await loadOutsideGlobal<StripeConstructor>(gateways.scripts.stripe, 'Stripe');
    const language = this.context.userLang;
    const locale = (locales[language] ?? (language || 'auto')) as StripeElementLocale;
    const name = `${key} ${locale}`;
    const client = this.clients.get(name) ?? create(key, { locale });
    this.clients.set(name, client);
    return client;
  }

  /** Whether the browser has a wallet with a card. Stripe tells only for a request, so a made-up one is asked about. */
  async hasWallet(key: string): Promise<boolean> {
    const stripe = await this.get(key);
    try {
      const total = { label: 'Kolvex', amount: 400 };
      return !!(await stripe.paymentRequest({ country: 'HK', currency: 'hkd', total }).canMakePayment());
    } catch {
      return false;
    }
  }
}
