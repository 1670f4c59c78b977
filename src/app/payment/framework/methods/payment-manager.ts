import { Injectable, Injector, inject, runInInjectionContext } from '@angular/core';
import { Subject, firstValueFrom, from, share, switchMap, timeout } from 'rxjs';
import { ConfigService } from '../../../core/config/config.service';
import { gateways } from '../../../core/config/gateways';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { DirectoryContext } from '../../../core/context/directory-context';
import { Owners } from '../../../core/events/owners';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import { BrowserService } from '../../../core/platform/browser.service';
import { LateCode, isOutOfReach } from '../../../core/platform/late-code';
import { PlatformService } from '../../../core/platform/platform.service';
import type { PaymentConfig } from '../../../model/order/payment';
import {
  EwalletPaymentComponent,
  PaymentFreeComponent,
  loadComponent,
  loadStripeClients,
} from '../../payment-components';
import { type PaymentRow, type Surroundings, rowsFor } from '../../payment-table';
import { iconAsset } from './icon-table';
import type { PaymentDescriptor, PreSelectedPayment } from './payment-descriptor';

/** A method that can't tell in this time whether it works here is left out. */
const DECISION_TIMEOUT = 20_000;

/** Turns a brand's payment configurations into the methods that this device and this order can use. */
@Injectable({ providedIn: 'root' })
export class PaymentManager {
  /** The checkout takes it once, and clears it. */
  preSelectPayment: PreSelectedPayment | null = null;

  private readonly injector = inject(Injector);
  private readonly context = inject(AppContext);
  private readonly configService = inject(ConfigService);
  private readonly settingManager = inject(SettingManager);
  private readonly browserService = inject(BrowserService);
  private readonly platformService = inject(PlatformService);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly crmRoutingService = inject(CrmRoutingService);
  private readonly lateCode = inject(LateCode);

  private readonly lost = new Subject<PaymentConfig[]>();

  /**
   * Some that were left out for want of their code can be had by now: who offers methods looks for them again. As long as somebody
   * listens they are asked for, and the guest is told of the line.
   */
  readonly regained = this.lost.pipe(
    switchMap((configs) => this.lateCode.keepAsking(() => this.reachOne(configs), isOutOfReach)),
    share(),
  );

  constructor() {
    inject(Owners).onEnd('store', () => (this.preSelectPayment = null));
  }

  /** In the order of the configurations. It never fails: what can't be used is left out. */
  async getSupportedPayments(
    configs: readonly PaymentConfig[] | null | undefined,
    mode?: string | null,
    pickupMethod?: string | null,
  ): Promise<PaymentDescriptor[]> {
    const allowed = (configs ?? []).filter(
      (config) => this.checkPaymentWithPM(config, pickupMethod, mode) && this.fitsPlaceAndTime(config),
    );
    // The downloads run side by side; the questions to wallets and containers take turns.
    this.fetchComponents(allowed);
    const methods: PaymentDescriptor[] = [];
    const lost: PaymentConfig[] = [];
    for (const config of allowed) {
      const descriptor = await this.config2Component(config, lost);
      if (descriptor) methods.push({ ...descriptor, ...config });
    }
    if (lost.length) this.lost.next(lost);
    return methods;
  }

  /** Only the app's own code: no gateway hears of it. Who needs a component that has failed asks again. */
  fetchComponents(configs: readonly PaymentConfig[]): void {
    for (const config of configs) {
      const [row] = rowsFor(config, this.surroundings(config));
      if (row) loadComponent(row.selector).catch(() => undefined);
    }
  }

  /** A method whose code is out of reach is added to `lost`. */
  async config2Component(
    config: PaymentConfig,
    lost: PaymentConfig[] = [],
  ): Promise<PaymentDescriptor | null> {
    try {
      return await this.decideInTime(config);
    } catch (error) {
      if (isOutOfReach(error)) lost.push(config);
      console.warn('A payment method is left out:', config.gateway, config.method, (error as Error)?.message);
      return null;
    }
  }

  /** Hosts put it first for members of a programme with the feature "ecredit". */
  initEwalletPayment(): PaymentDescriptor {
    return {
      component: EwalletPaymentComponent,
      selector: 'app-ewallet',
      name: 'ewallet',
      iconName: ['ewallet'],
      button: true,
      paymentDesc1: 'ewallet.ewallet-desc1',
      paymentDesc2: 'ewallet.ewallet-desc2',
      btnName: 'ewallet.ewallet-top-up',
      btnCallback: () => this.crmRoutingService.goEwalletTopUpPage(),
    };
  }

  /** For an order that costs nothing. */
  initFreePayment(): PaymentDescriptor {
    return {
      component: PaymentFreeComponent,
      selector: 'app-payment-free',
      name: '',
      iconName: [],
      config: {},
    };
  }

  /** Whether Stripe finds a wallet in this browser. Fails without a key. */
  async isStripeCanMakePayment({ key }: PaymentConfig): Promise<boolean> {
    if (!key) throw new Error('The payment has no key');
    const { StripeClients } = await loadStripeClients();
    return this.injector.get(StripeClients).hasWallet(key);
  }

  checkPaymentWithPM(config: PaymentConfig, pickupMethod?: string | null, mode?: string | null): boolean {
    return !pickupMethod || mode !== 'takeaway' || (config.pickupMethod?.includes(pickupMethod) ?? true);
  }

  hasCorrectPlatform(platforms: readonly ('android' | 'ios')[] = []): boolean {
    if (this.browserService.isIos()) return platforms.includes('ios');
    return this.browserService.isAndroid() && platforms.includes('android');
  }

  canAndroidPay(): boolean {
    return this.browserService.canAndroidPay();
  }

  getPaymentIcon(iconName: string): string {
    return iconAsset(iconName);
  }

  /** Empty for a name without an icon. Each brand has its own picture of cash. */
  getPaymentIconWithPath(iconName: string): string {
    const asset = iconAsset(iconName);
    const folder = iconName === 'cash' ? this.context.brandId : 'svg';
    return asset && `assets/icons/${folder}/${asset}.svg`;
  }

  /** The icon that the brand has chosen for this configuration. */
  getPaymentIconName({ gateway, method, sub }: PaymentConfig): string | undefined {
    const key = [gateway, method, sub].join('');
    return key ? this.settingManager.get('payments.iconNames', {})[key] : undefined;
  }

  private fitsPlaceAndTime({ locations, disableWhenAdvanceOrder }: PaymentConfig): boolean {
    if (disableWhenAdvanceOrder && this.directoryContext.isAdvanceOrder()) return false;
    return locations?.includes(this.platformService.isOnPremise() ? 'onpremise' : 'offpremise') ?? true;
  }

  /** Fails while the code of each is out of reach. One that can't be used for another reason must not keep the rest away. */
  private async reachOne(configs: PaymentConfig[]): Promise<void> {
    let failure: unknown;
    for (const config of configs)
      try {
        return void (await this.decideInTime(config));
      } catch (error) {
        if (!isOutOfReach(error)) return;
        failure = error;
      }
    throw failure;
  }

  private decideInTime(config: PaymentConfig): Promise<PaymentDescriptor | null> {
    return firstValueFrom(from(this.decide(config)).pipe(timeout(DECISION_TIMEOUT)));
  }

  private async decide(config: PaymentConfig): Promise<PaymentDescriptor | null> {
    for (const row of rowsFor(config, this.surroundings(config))) {
      const descriptor = await this.describe(row, config);
      if (!descriptor) continue;
      // The browser's wallet was the way to pay here: when it has no card, no other way is tried.
      if (row.asksStripe && !(await this.isStripeCanMakePayment(config))) return null;
      // The component reports a script that fails, should the guest choose it.
      if (row.preloads) descriptor.component.preloadScript_static?.(config)?.catch(() => undefined);
      return descriptor;
    }
    return null;
  }

  private async describe(
    { selector, name, icons }: PaymentRow,
    config: PaymentConfig,
  ): Promise<PaymentDescriptor | null> {
    const component = await loadComponent(selector);
    if (!component) return null;
    const isAvailable = runInInjectionContext(this.injector, () => component.isAvailable(config, selector));
    return (await isAvailable) ? { component, selector, name, iconName: icons, config } : null;
  }

  private surroundings(config: PaymentConfig): Surroundings {
    const { browserService: browser, platformService: platform } = this;
    return {
      ios: this.hasCorrectPlatform(['ios']),
      android: this.hasCorrectPlatform(['android']),
      pc: browser.isPc(),
      mobile: platform.isMobile(),
      weChat: browser.isWeChat(),
      alipay: browser.isAlipay(),
      aliMiniApp: browser.isAliMiniApp(),
      gPayMini: browser.isGPaymini(),
      applePay: browser.canApplePay(),
      paymentRequest: this.canAndroidPay(),
      googlePayBridge: browser.isSupportNativeGooglePay(),
      shell: platform.getNativePlatform(),
      sdk: platform.isSDK(),
      container: platform.getContainer(),
      chope: this.configService.getLocal('miniContainer') === 'chope',
      genericCardIcon: this.settingManager.get('useGenericCreditCardIcon', false),
      mayaBrand: this.context.brandId === gateways.mayaBrandId,
      ownIcon: this.getPaymentIconName(config),
    };
  }
}
