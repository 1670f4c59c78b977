import { Location } from '@angular/common';
import { ErrorHandler, Injectable, Injector, inject } from '@angular/core';
import { NavigationEnd, NavigationError, Router, UrlSerializer } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { LateCode, isOutOfReach } from '../core/platform/late-code';
import { PlatformService } from '../core/platform/platform.service';
import { RouteGuardService } from '../core/routing/route-guard.service';
import { RoutingService } from '../core/routing/routing.service';
import { isAux, isBare, primaryPath } from '../core/routing/url-params';
import { addressKey } from '../core/storage/address-keys';

/** The router's code for an address that no route claims. */
const NO_MATCH = 4002;
/** An address that may ask for more than a page, such as an item in the order. */
const hasWishes = /[?&](add|open|set|enterCategory|goToPage|showAd)/;

const loadMenu = () => import('../ordering/menu/order-page/order-page.component');

/** Opens the page that the address asks for, and never leaves a guest on an empty one or without a word. */
@Injectable({ providedIn: 'root' })
export class FirstPage {
  /** No page could be opened at all. */
  hasFailed = false;

  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly serializer = inject(UrlSerializer);
  private readonly guard = inject(RouteGuardService);
  private readonly routing = inject(RoutingService);
  /** Resolves when the guest sees a page. */
  readonly isOpen = firstValueFrom(
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd && !this.isEmpty())),
  );
  private hasOpened = false;
  private readonly failed = new Set<string>();

  constructor() {
    // The menu's code comes along while the context is still asked for.
    if (location.pathname.startsWith('/order/')) loadMenu().catch(() => undefined);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationError) {
        this.report(event);
        if (!this.isEmpty()) return;
        if (isOutOfReach(event.error)) this.stayAt(event.url);
        else this.goOn(event.url);
      }
    });
    // Not every page has a guard that would note it.
    void this.isOpen.then(() => (this.guard.firstEntry = false));
  }

  open(): void {
    if (this.hasOpened) return;
    this.hasOpened = true;
    const signsIn = addressKey('sid') || addressKey('sessionId');
    if (PlatformService.isSDK() || signsIn || hasWishes.test(location.search))
      void this.takeWishes().then(() => this.openAddress());
    else this.openAddress();
  }

  /** What the address or a host container asks for. It leaves the address, so that no later page acts on it again. */
  private async takeWishes(): Promise<void> {
    try {
      const { LinkArrival } = await this.injector
        .get(LateCode)
        .keepTrying(() => import('../device/start/link-arrival'));
      await this.injector.get(LinkArrival).begin();
    } catch (error) {
      console.warn('Only the page of the link opens', error);
    }
  }

  private openAddress(): void {
    const address = this.location.path(true);
    // A login opens anew for the page to which it was to lead. Phones reload the tab while a guest fetches a code elsewhere.
    const target = address.includes('(modal:auth/login/') && history.state?.returnUrl;
    const page = primaryPath(target || address);
    // A modal without its page, or text that isn't an address.
    const isBroken = !this.isReadable(address) || (isAux(address) && isBare(page));
    // Modals need what their page knows: only the page opens.
    if (isBroken) this.location.replaceState('/');
    else if (page !== address) this.location.replaceState(page);
    this.router.initialNavigation();
    if (isBroken) this.guard.goLastCheckpoint('');
  }

  private isEmpty(): boolean {
    return isBare(this.router.url);
  }

  private report({ url, error }: NavigationError): void {
    if ((error as { code?: number } | null)?.code === NO_MATCH) console.warn('No page at', url);
    else if (this.isEmpty()) console.error('The first page does not open', error);
    else this.injector.get(ErrorHandler).handleError(error);
  }

  /** The address is good and only the line is not: a reload must find its store and table again. */
  private stayAt(url: string): void {
    this.hasFailed = true;
    // The router takes the address back after a failure.
    queueMicrotask(() => this.location.replaceState(url));
  }

  /** First to the last checkpoint, then home; each is tried once. */
  private goOn(url: string): void {
    this.failed.add(url);
    const checkpoint = this.guard.getCheckPoint(url);
    if (checkpoint && !this.failed.has(checkpoint)) {
      this.failed.add(checkpoint);
      void this.router.navigateByUrl(checkpoint);
    } else if (!this.failed.has('home')) {
      this.failed.add('home');
      this.routing.goHome(url);
    } else {
      this.hasFailed = true;
    }
  }

  private isReadable(address: string): boolean {
    try {
      return !!this.serializer.parse(address);
    } catch {
      return false;
    }
  }
}
