import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { debounceTime, filter, merge } from 'rxjs';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { SubscribeService } from '../../core/events/subscribe.service';
import { DataService } from '../../core/http/data.service';
import { isRefusal } from '../../core/http/request-builder';
import { RoutingService } from '../../core/routing/routing.service';
import { isBare } from '../../core/routing/url-params';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';

const GONE = 410;
const REFUSED = 401;
const STORE = 'applinkAddCouponCode';
/** The last one that a member has got on this device. */
const TAKEN = 'applinkCouponTaken';
/** An alert that is opened before the login has closed, and its page has opened, would go with them. */
const SETTLED = 500;

interface Waiting {
  code: string;
  /** When its link was opened. */
  since?: number;
  /** The login is to open, or is in view: phones reload the tab while a guest fetches a code elsewhere. */
  asks?: boolean;
  /** The answer is still to come. */
  isSent?: boolean;
}

/** Redeems the coupon code of a link. The tab keeps it until there is a member, in whatever way they sign in. */
@Injectable({ providedIn: 'root' })
export class CouponLink {
  private readonly context = inject(AppContext);
  private readonly members = inject(MemberContext);
  private readonly data = inject(DataService);
  private readonly dialogs = inject(DialogService);
  private readonly events = inject(SubscribeService);
  private readonly router = inject(Router);
  private readonly routing = inject(RoutingService);

  private waiting = LocalStorageHelper.getSessionStorage<Waiting>(STORE);
  /** The login has been opened for it, or was there. */
  private hasAsked = false;
  private isBusy = false;

  constructor() {
    const pages = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    merge(pages, this.events.getObservable('member'), this.events.getObservable('isLoadMemberContext'))
      .pipe(debounceTime(SETTLED))
      .subscribe(() => this.goOn());
  }

  /** For a link that leads to no page: a guest is told what the login is for. */
  addCoupon(code?: string | null): void {
    if (!code) return;
    if (this.members.isMember()) this.take(code);
    else
      this.alert(
        'login-to-get-reward',
        'please-login-or-register-to-receive-reward',
        (result) => result === 'confirm' && this.take(code),
        true,
      );
  }

  take(code: string): void {
    this.hasAsked = false;
    this.keep({ code, since: Date.now(), asks: true });
    this.goOn();
  }

  private goOn(): void {
    const { waiting } = this;
    const { url } = this.router;
    const isReady = this.events.isLoadMemberContext && !isBare(url);
    if (!waiting || this.isBusy || !isReady) return;
    if (isTaken(waiting)) return this.keep(null);
    if (/\bauth\//.test(url)) {
      this.hasAsked = true;
      this.keep({ ...waiting, asks: true });
    } else if (this.members.isMember()) {
      this.redeem(waiting);
    } else if (waiting.asks) {
      // Whoever has closed the login isn't asked again, and has the coupon after a later one.
      this.keep({ ...waiting, asks: !this.hasAsked });
      if (!this.hasAsked) this.routing.goLogin();
      this.hasAsked = true;
    }
  }

  private keep(waiting: Waiting | null): void {
    this.waiting = waiting;
    if (waiting) LocalStorageHelper.setSessionStorage(STORE, waiting);
    else LocalStorageHelper.removeSessionStorage(STORE);
  }

  private redeem(waiting: Waiting): void {
    const { code, since, isSent } = waiting;
    this.isBusy = true;
    // That of a later link waits for its turn.
    if (this.waiting?.code === code) this.keep({ code, since, isSent: true });
    this.dialogs.superloading(true);
    const membershipId = (this.members.membership ?? this.members.member?.membership)?.['id'];
    const fields = { action: 'redeemcode', membershipId, brandId: this.context.brandId, code };
    // A code that was taken before its answer got lost is used up by now, and the member has the coupon.
    const invalid = () =>
      isSent ? this.routing.goReward() : this.alert('invalid-code', 'code-not-seems-to-be-valid');
    this.data.postWithParams<unknown[] | null>('/api/v1/reward/offer.json', fields).subscribe({
      next: (offers) => {
        this.end(code);
        if (!offers?.length) return invalid();
        LocalStorageHelper.setLocal(TAKEN, { code, since: Date.now() });
        this.alert('', 'redeem-received-successfully');
      },
      error: (error: { status?: number }) => {
        // Whoever reloads the page in place of an answer has the coupon, too.
        if (!isRefusal(error)) return this.offerAgain(waiting);
        this.end(code);
        if (error.status === GONE) invalid();
        else if (error.status === REFUSED) {
          this.members.endRefused(error);
          this.take(code);
        } else this.dialogs.showError(error);
      },
    });
  }

  private end(code: string): void {
    this.isBusy = false;
    this.dialogs.superloading(false);
    // Another link may have been opened meanwhile.
    if (this.waiting?.code === code) this.keep(null);
    else this.goOn();
  }

  private offerAgain({ code, since }: Waiting): void {
    this.dialogs.superloading(false);
    const answer = (result: string) =>
      result === 'confirm' ? this.redeem({ code, since, isSent: true }) : this.end(code);
    this.dialogs.showAlert('', 'global.network-error', answer, true, false, {
      okText: 'buttons.retry',
    });
  }

  private alert(
    title: string,
    message: string,
    callback?: (result: string) => void,
    showCancel = false,
  ): void {
    const text = (key: string) => key && `crm.reward.${key}`;
    this.dialogs.showAlert(text(title), text(message), callback, showCancel);
  }
}

/** Another tab with the same link has redeemed it: the member has the coupon, and would read that the code isn't valid. */
function isTaken({ code, since = Infinity }: Waiting): boolean {
  const taken = LocalStorageHelper.getLocal<Waiting>(TAKEN);
  return taken?.code === code && (taken.since ?? 0) > since;
}
