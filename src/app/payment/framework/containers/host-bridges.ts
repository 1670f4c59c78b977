/*
 * Passes requests to the native app around the page and takes its answers through functions put on
 * window. A subclass supplies its channel's name and thin methods, which all end in callNative;
 * that finds the channel, registers the callback and posts the message. Apart from this, getters
 * read what the host app told about its member from sdkConfig.
 */
import { Injectable, NgZone, inject } from '@angular/core';

/** What a host app may tell about its member. */
export interface HostAppMember {
  source?: string;
  session?: string;
  cbObject?: unknown;
  cardNo?: string;
  phone?: string;
  address?: unknown;
  memberId?: string | number;
  name?: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  gender?: string;
  language?: string;
}

export type BridgeMessage = Record<string, unknown>;
export type BridgeCallback = (answer: unknown) => void;

interface Channel {
  postMessage(message: BridgeMessage | string): void;
}

const page = window as unknown as {
  webkit?: { messageHandlers?: Record<string, Channel | undefined> };
  [name: string]: unknown;
};

/** A message channel that the native app has put into its web view. Where it has none, calls do nothing and are never answered. */
@Injectable({ providedIn: 'root' })
export class SdkBaseService {
  /**
   * Belongs to one instance: a value set on SdkBaseService does not reach the wallet services,
   * which are instances of their own.
   */
  sdkConfig?: { member?: HostAppMember };

  private readonly zone = inject(NgZone);

  get getSource(): string {
    return this.member.source ?? '';
  }
  /**
   * The source is compared exactly, so another spelling or case does not match.
   */
  get isAmbrosel(): boolean {
    return this.getSource === 'Ambrosel';
  }
  get isKesmirel(): boolean {
    return this.getSource === 'kesmirel';
  }
  get isZorpethApp(): boolean {
    return this.getSource === 'zorpeth-chicken';
  }
  get isCalbrixaApp(): boolean {
    return this.getSource === 'calbrixa-app';
  }
  get isTembalBurgerHKApp(): boolean {
    return this.getSource === 'tembal-burger-hk';
  }
  get cbObject(): unknown {
    return this.member.cbObject ?? null;
  }
  get appSessionId(): string {
    return this.member.session ?? '';
  }
  get getMemberCardNo(): string {
    return this.member.cardNo ?? '';
  }
  get getMemberPhone(): string {
    return this.member.phone ?? '';
  }
  get addressFromApp(): unknown {
    return this.member.address ?? null;
  }

  /**
   * Renames memberId to id and session to sessionId. It is null for any other source, even when
   * member data is there.
   */
  get kesmirelMember() {
    if (!this.isKesmirel) return null;
    const { memberId, session, name, firstName, lastName, email, phone, gender, language } = this.member;
    return { id: memberId, sessionId: session, name, firstName, lastName, email, phone, gender, language };
  }

  /**
   * The name picks the channel and begins the callback's name, so it must be the one the native
   * app uses.
   */
  getServiceName(): string {
    return '';
  }

  isAvailable(): boolean {
    return !!this.channel();
  }

  /** The app answers once, with JSON text, through a function of the page. A second call takes the place of one that still waits. */
  callNative(method: string, request: BridgeMessage, callback?: BridgeCallback): void {
    const channel = this.channel();
    if (!channel) return;
    if (callback) {
      const name = `${this.getServiceName()}${method}Cb`;
      // For requestPay of NativeOEPayService the name is NativeOEPayServicerequestPayCb. Text that
      // is not JSON throws before the name is cleared, so the callback goes on waiting.
      page[name] = (text: string) => {
        const answer: unknown = JSON.parse(text);
        // First: the callback may ask again.
        page[name] = null;
        // The app may call from outside Angular's zone; inside it, change detection notices what
        // the callback changes.
        this.zone.run(() => callback(answer));
      };
      // This writes into the caller's own object. If that object is sent again without a callback,
      // it still carries the former name.
      request['_callback'] = name;
    }
    request['_method'] = method;
    // Webkit's handlers take the record as it is; the other channel gets text.
    channel.postMessage(page.webkit ? request : JSON.stringify(request));
  }

  private get member(): HostAppMember {
    return this.sdkConfig?.member ?? {};
  }

  /**
   * Once webkit exists only its handlers count, even if the page has a global of the same name.
   */
  private channel(): Channel | undefined {
    const name = this.getServiceName();
    return page.webkit ? page.webkit.messageHandlers?.[name] : (page[name] as Channel | undefined);
  }
}

/** A wallet's sheet: it opens for a request, and closes when it is told how the payment went. */
@Injectable()
abstract class WalletSheetBridge extends SdkBaseService {
  makePaymentRequest(request: BridgeMessage, callback?: BridgeCallback): void {
    this.callNative('makePaymentRequest', request, callback);
  }

  completeLastTransaction(status: { paymentAuthorizationStatus: string }, callback?: BridgeCallback): void {
    this.callNative('completeLastTransaction', status, callback);
  }
}

@Injectable({ providedIn: 'root' })
export class ApplepayService extends WalletSheetBridge {
  override getServiceName(): string {
    return 'ApplepayService';
  }
}

@Injectable({ providedIn: 'root' })
export class GooglePayService extends WalletSheetBridge {
  override getServiceName(): string {
    return 'GooglePayService';
  }

  checkNativeGooglePay(request: BridgeMessage, callback?: BridgeCallback): void {
    this.callNative('checkNativeGooglePay', request, callback);
  }
}

@Injectable({ providedIn: 'root' })
export class NativeOEPayService extends SdkBaseService {
  override getServiceName(): string {
    return 'NativeOEPayService';
  }

  requestPay(request: { octopustoken: string }, callback?: BridgeCallback): void {
    this.callNative('requestPay', request, callback);
  }
}
