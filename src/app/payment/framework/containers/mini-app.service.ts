/*
 * Offers the mini-program's abilities as methods over BridgeService, and reads the wallet's result
 * codes. Most requests go through ask, which drops empty answers; share and tradePay go to the
 * bridge directly, so their callbacks also hear an empty one. The static methods serve callers
 * without an injector. Adopting the container's member also touches the stored member, the cart
 * and the page's context.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { BaseService } from '../../../core/context/base.service';
import { MemberContext } from '../../../core/context/member-context';
import type { Envelope } from '../../../core/http/request-builder';
import { goesWith } from '../../../core/storage/endings';
import { OrderManager } from '../../../engine/order/order-manager';
import type { Member } from '../../../model/member/member';
import type { PostedAnswer } from '../../../model/order/payment';
import { pageGlobal } from '../../../model/page-global';
import { serializeParams } from '../base/return-addresses';
import { BridgeService, type MiniCallback } from './bridge.service';

export interface SystemInfo {
  app?: string;
  miniContainer?: string;
}

export interface TradeResult {
  resultCode?: string;
  message?: string;
}

/** Nothing for a code that says neither. */
export function tradeOutcome(result: TradeResult | undefined): 'paid' | 'failed' | undefined {
  // A missing result, which tradePay gives without a container, counts as neither, just like an
  // unknown code such as 1234.
  const code = result?.resultCode ?? '';
  if (['9000', '8000', '6004'].includes(code)) return 'paid';
  return ['4000', '6001', '6002', '99'].includes(code) ? 'failed' : undefined;
}

/** What the app asks of the mini-program around it. */
@Injectable({ providedIn: 'root' })
export class MiniAppService extends BaseService {
  private readonly bridgeService = inject(BridgeService);
  private readonly memberContext = inject(MemberContext);
  private readonly orderManager = inject(OrderManager);

  /**
   * Without a container this resolves with undefined. With one that stays silent it does not
   * resolve, as the static call has no time-out.
   */
  static getSystemInfoStatic(): Promise<SystemInfo | undefined> {
    return new Promise((resolve) => BridgeService.invokeMethodStatic('getSystemInfo', [], resolve));
  }

  static myMiniAlert(options: { title: string; content: string }): void {
    try {
      BridgeService.getMy()?.alert?.(options);
    } catch (error) {
      console.warn('The container has no alert', error);
    }
  }

  static myMiniLoading(show: boolean, options?: object): void {
    try {
      // A container without this method is passed over quietly; the catch is for one whose method
      // throws.
      BridgeService.getMy()?.[show ? 'showLoading' : 'hideLoading']?.(options);
    } catch (error) {
      console.warn('The container has no loading sign', error);
    }
  }

  shareMiniMessage(message: { title: string; desc: string }, callback?: MiniCallback): void {
    this.bridgeService.invokeMethod('share', [message], callback);
  }

  saveMemberToMiniapp(member: Member, callback?: MiniCallback): void {
    this.ask('saveMember', [member], callback);
  }

  getContainerMember(callback?: MiniCallback<Member>): void {
    this.ask('getMember', [], callback);
  }

  echoLog(values: unknown[], callback?: MiniCallback): void {
    this.ask('echo', values, callback);
  }

  getSystemInfo(callback?: MiniCallback<SystemInfo>): void {
    this.ask('getSystemInfo', [], callback);
  }

  /**
   * Without a container nothing happens here, not even the callback, whereas ask alone would call
   * it at once.
   */
  navigateToAlipayPage(url: string, callback?: MiniCallback): void {
    if (this.bridgeService.isAvailable()) this.ask('navigateToAlipayPage', [{ url }], callback);
  }

  getOpenUserInfo(callback?: MiniCallback): void {
    if (this.bridgeService.isAvailable()) this.ask('getOpenUserInfo', [], callback);
  }

  /** Opens the wallet's own sheet for a posted order. */
  tradePay({ charge }: PostedAnswer, callback?: MiniCallback<TradeResult>): void {
    const orderStr = charge?.paymentInfo?.['orderStr'];
    const paymentUrl = charge?.paymentUrl;
    // The orderStr wins when both are there: 'signed' with a payment address gives { orderStr:
    // 'signed' }. With neither, an empty trade is still sent.
    const trade = orderStr ? { orderStr } : paymentUrl ? { paymentUrl } : {};
    this.bridgeService.invokeMethod('tradePay', [trade], callback);
  }

  /** Adopts the container's member, who has a new session with each login. The cart of somebody else is emptied. */
  setMember(member: Member | null | undefined): void {
    if (!member) return;
    // Read before the new member is set and saved below, since the comparison needs the former
    // one.
    const { id, sessionId: session } = this.configs.getLocal<Member>('member') ?? {};
    const former = { what: 'person', id: `${id}`, session } as const;
    // A new session alone keeps the cart: after member 1, the same member with another session
    // empties nothing, but member 2 does.
    if (!goesWith(former, { id: member.id, session: member.sessionId })) {
      this.echoLog(['container member switched']);
      this.orderManager.clearOrderItems();
    }
    // Without a page context the member goes into a throw-away object, so nothing throws.
    Object.assign(pageGlobal().context ?? {}, { member });
    this.memberContext.setMember(member);
    this.memberContext.save();
  }

  alipayLogin(brandId: number, container: string, appId: string, authCode: string): Observable<Member> {
    const url = `/api/v1/store/aplogin.json?${serializeParams({ authCode, brandId, container, appId })}`;
    return this.requestBuilder
      .send<Envelope<Member>>({ method: 'post', url })
      .pipe(map((envelope) => envelope?.data));
  }

  /** An empty answer is not passed on; without a container the callback gets nothing at once. */
  private ask<T>(method: string, params: unknown[], callback?: MiniCallback<T>): void {
    if (!this.bridgeService.isAvailable()) return callback?.();
    // Zero, false and empty text count as empty too, and then the callback does not run. No
    // time-out is passed on, so a silent container leaves it waiting.
    this.bridgeService.invokeMethod<T>(method, params, (answer) => answer && callback?.(answer));
  }
}
