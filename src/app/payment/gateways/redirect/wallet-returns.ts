import { gateways } from '../../../core/config/gateways';
import { mapAddresses, throughAppScheme, withParameter } from '../../framework/base/return-addresses';
import type Payment from './redirect-payment.component';

// How a wallet app finds its way back into the phone app, or into the host app that shows these pages. The backend fills in `@verifyUrl`.

const isIos = ({ platformService }: Payment) => platformService.getNativePlatform() === 'ios';

function hostApp({ platformService, deepLinkService }: Payment): {
  universalLink?: string;
  appScheme?: string;
} {
  return (platformService.isSDK() && deepLinkService.deeplinkMember) || {};
}

function returnByScheme(payment: Payment): void {
  const { platformService, context } = payment;
  if (platformService.isNative())
    payment.addresses = throughAppScheme(
      payment.addresses,
      context.domain,
      platformService.getNativePlatform(),
    );
}

function returnThrough(payment: Payment, link: string, query: string): void {
  payment.addresses = mapAddresses(payment.addresses, (address) => withParameter(link, query + address));
}

export function handleAppSchemesCase(payment: Payment): void {
  if (!payment.platformService.isSDK()) returnByScheme(payment);
}

/** False where the host app has given no link. */
export function setUniversalUrl(payment: Payment): boolean {
  const { universalLink } = hostApp(payment);
  if (universalLink)
    payment.paymentConfig['universalUrl'] = withParameter(universalLink, 'redirect=@verifyUrl');
  return !!universalLink;
}

export function returnFromPayme(payment: Payment): void {
  if (!setUniversalUrl(payment)) returnByScheme(payment);
}

export function returnFromWechat(payment: Payment): void {
  const { universalLink } = hostApp(payment);
  if (universalLink && isIos(payment)) returnThrough(payment, universalLink, 'redirect=');
}

export function returnFromGcash(payment: Payment): void {
  const schemes = gateways.gcashSchemes.find(({ brandId }) => brandId === Number(payment.context.brandId));
  if (!schemes || !payment.platformService.isSDK()) return;
  const scheme = isIos(payment) ? schemes.ios : schemes.other;
  returnThrough(payment, `${scheme}://localhost/sdk`, 'kolvex=true&alwayscheck=true&redirect=');
}

export function returnFromBocPay(payment: Payment): void {
  const { appScheme, universalLink } = hostApp(payment);
  setBocUrl(payment, appScheme || universalLink, '');
}

export function returnFromBocWechat(payment: Payment): void {
  if (isIos(payment)) setBocUrl(payment, hostApp(payment).universalLink, 'kolvex/true/');
}

function setBocUrl({ paymentConfig }: Payment, link: string | undefined, path: string): void {
  if (link)
    paymentConfig['universalUrl'] = `${link}${link.endsWith('/') ? '' : '/'}${path}kolvexRedirect/@verifyUrl`;
}
