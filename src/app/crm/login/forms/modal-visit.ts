import { Location } from '@angular/common';
import { Injectable, type Type, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { type AwaitedCode, forgetAwaitedCode, noteAwaitedCode } from '../../../core/routing/awaited-code';
import { navigationEnd } from '../../../core/routing/navigation-end';
import { RoutingService } from '../../../core/routing/routing.service';
import { isAux, withoutQuery } from '../../../core/routing/url-params';

/** By the input of their modals. The last modal that closes ends them all: whoever uses the browser next must not find a password. */
@Injectable({ providedIn: 'root' })
class KeptFlows {
  private flows = new WeakMap<object, object>();

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (!(event instanceof NavigationEnd) || isAux(event.urlAfterRedirects)) return;
      this.flows = new WeakMap();
      forgetAwaitedCode();
    });
  }

  get(input: object): object | undefined {
    return this.flows.get(input);
  }

  set(input: object, flow: object): void {
    this.flows.set(input, flow);
  }
}

/**
 * A modal that opens above a page, such as an agreement, destroys that page. What the guest has typed lives in a flow, and the page
 * finds the same one again when the guest comes back.
 */
export function keptForVisit<T extends object>(type: Type<T>, make: () => T): T {
  const flows = inject(KeptFlows);
  const input = inject(RoutingService).getAuxInput() ?? {};
  const kept = flows.get(input);
  if (kept instanceof type) return kept;
  const flow = make();
  flows.set(input, flow);
  return flow;
}

/** The modal page in which it is made. */
export class ModalVisit {
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly routingService = inject(RoutingService);
  private readonly flows = inject(KeptFlows);
  private readonly profile = this.routingService.getAuxProfile();

  /** Call it before a request; its result tells whether the guest has gone elsewhere since. */
  watch(): () => boolean {
    // The browser's address: the router's lags behind a step back.
    const place = () => withoutQuery(this.location.path());
    const before = place();
    return () => place() !== before;
  }

  /** After the way to the mail app the page may have to begin anew, and does so at this step. */
  awaitCode(brandId: number | undefined, contact: AwaitedCode['contact'], check: object): void {
    const { path, input } = this.profile;
    const { returnUrl } = (history.state ?? {}) as { returnUrl?: string };
    noteAwaitedCode({ brandId, path, input, returnUrl, sent: Date.now(), contact, check });
  }

  /** Accepting an agreement closes all modals. This brings the page back with the flow, for a request that fails afterwards. */
  async reopen(flow: object): Promise<void> {
    const { path, input = {}, extras } = this.profile;
    await navigationEnd(this.router);
    if (!path || this.routingService.isAux()) return;
    this.flows.set(input, flow);
    this.routingService.navigateModal(path, input, { ...extras, state: { ...extras?.state } });
    await navigationEnd(this.router);
  }
}
