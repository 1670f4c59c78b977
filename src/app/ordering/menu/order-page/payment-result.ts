import type { TranslateService } from '@ngx-translate/core';
import type { SettingManager } from '../../../core/config/setting-manager';
import type { DialogService } from '../../../core/dialog/dialog.service';
import type { NavParams } from '../../../core/routing/nav-params';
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
  const cancelled = navParams.get('cancel');
  // Gateways encode their text once more, or not.
  const error = decodeOrKeep(navParams.get('error') ?? '');
  if (!cancelled && !error && !navParams.get('msgHash')) return;
  const own = cancelled && settingManager.get(`translations.${translate.getCurrentLang()}.${CANCELLED}`);
  const message = error || (cancelled ? String(own ?? translate.instant(CANCELLED)) : '');
  dialogService.showAlert('', message, () => setTimeout(cleanAddress, BEFORE_CLEANING));
}
