import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { DataService } from '../../core/http/data.service';
import { RoutingService } from '../../core/routing/routing.service';

const GONE = 410;

/** Redeems the coupon code of an app link. */
@Injectable({ providedIn: 'root' })
export class CouponLink {
  private readonly context = inject(AppContext);
  private readonly members = inject(MemberContext);
  private readonly data = inject(DataService);
  private readonly dialogs = inject(DialogService);
  private readonly routing = inject(RoutingService);
  private readonly translate = inject(TranslateService);

  addCoupon(code?: string | null): void {
    if (!code) return;
    if (this.members.isGuest()) this.askForLogin(code);
    else this.redeem(code);
  }

  /** The home page redeems the remembered code after the sign-in. */
  private askForLogin(code: string): void {
    this.alert(
      'login-to-get-reward',
      'please-login-or-register-to-receive-reward',
      (result) => {
        if (result !== 'confirm') return;
        MemberContext.applinkAddCouponCode = code;
        this.routing.goLogin();
      },
      true,
    );
  }

  /** `isRepeated`: the answer to an earlier try was lost. */
  private redeem(code: string, isRepeated = false): void {
    MemberContext.applinkAddCouponCode = '';
    this.dialogs.superloading(true);
    const membershipId = (this.members.membership ?? this.members.member?.membership)?.['id'];
    const fields = { action: 'redeemcode', membershipId, brandId: this.context.brandId, code };
    // A code that was taken before its answer got lost is used up by now, and the member has the coupon.
    const invalid = () =>
      isRepeated ? this.routing.goReward() : this.alert('invalid-code', 'code-not-seems-to-be-valid');
    this.data.postWithParams<unknown[] | null>('/api/v1/reward/offer.json', fields).subscribe({
      next: (offers) => {
        this.dialogs.superloading(false);
        if (offers?.length) this.alert('', 'redeem-received-successfully');
        else invalid();
      },
      error: (error: { status?: number }) => {
        this.dialogs.superloading(false);
        if (error.status === GONE) invalid();
        else if (error.status && error.status < 500) this.dialogs.showError(error);
        else this.offerAgain(code);
      },
    });
  }

  /** The address has lost the code: no reload would bring it back. */
  private offerAgain(code: string): void {
    const text = (key: string) => this.translate.instant(key) as string;
    const again = (result: string) => result === 'confirm' && this.redeem(code, true);
    const options = { okText: text('buttons.retry') };
    this.dialogs.showAlert('', text('global.network-error'), again, true, false, options);
  }

  private alert(
    title: string,
    message: string,
    callback?: (result: string) => void,
    showCancel = false,
  ): void {
    const text = (key: string) => (key ? (this.translate.instant(`crm.reward.${key}`) as string) : '');
    this.dialogs.showAlert(text(title), text(message), callback, showCancel);
  }
}
