import type { TranslateService } from '@ngx-translate/core';
import type { SettingManager } from '../../../core/config/setting-manager';
import type { DialogService } from '../../../core/dialog/dialog.service';
import type { NavParams } from '../../../core/routing/nav-params';
import { hasLeftToPay } from '../../../core/storage/left-to-pay';
import { decodeOrKeep } from '../../../model/links';

const CANCELLED = 'byod.pages.order-page.tips-about-redirect-payment-cancel-url';
/** The alert is still closing. */
const BEFORE_CLEANING = 200;

/** Says what a payment page came back with when the guest gave up there or the payment failed. */
export function showPaymentResult(
  navParams: NavParams,
  dialogService: DialogService,
  settingManager: SettingManager,
  translate: TranslateService,
  cleanAddress: () => void,
): void {
  if (!['cancel', 'error', 'msgHash'].some((name) => navParams.get(name))) return;
  // Gateways encode their text once more, or not.
  const error = hasLeftToPay() && decodeOrKeep(navParams.get('error') ?? '');
  const own = settingManager.get(`translations.${translate.getCurrentLang()}.${CANCELLED}`);
  const message = error || String(own ?? translate.instant(CANCELLED));
  dialogService.showAlert('', message, () => setTimeout(cleanAddress, BEFORE_CLEANING));
}
