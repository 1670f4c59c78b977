import { Location } from '@angular/common';
import { type Type, inject } from '@angular/core';
import { Router } from '@angular/router';
import { RoutingService } from '../../../core/routing/routing.service';
import { withoutQuery } from '../../../core/routing/url-params';
import { navigationEnd } from '../navigation-end';

/** By the input of the modal, which is forgotten when the modals close. */
const flows = new WeakMap<object, object>();

/**
 * A modal that opens above a page, such as an agreement, destroys that page. What the guest has typed lives in a flow, and the page
 * finds the same one again when the guest comes back.
 */
export function keptForVisit<T extends object>(type: Type<T>, make: () => T): T {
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
  private readonly profile = this.routingService.getAuxProfile();

  /** Call it before a request; its result tells whether the guest has gone elsewhere since. */
  watch(): () => boolean {
    // The browser's address: the router's lags behind a step back.
    const place = () => withoutQuery(this.location.path());
    const before = place();
    return () => place() !== before;
  }

  /** Accepting an agreement closes all modals. This brings the page back with its flow, for a request that fails afterwards. */
  async reopen(): Promise<void> {
    const { path, input, extras } = this.profile;
    await navigationEnd(this.router);
    if (!path || this.routingService.isAux()) return;
    this.routingService.navigateModal(path, input, { ...extras, state: { ...extras?.state } });
    await navigationEnd(this.router);
  }
}
