import { afterNextRender, inject } from '@angular/core';
import { RoutingService } from '../../core/routing/routing.service';
import type { Ad } from '../../model/store/store-records';

/** The ad that the modal was opened with. Without one there is nothing to show, and the modal closes. */
export function injectOpenedAd(): Ad | undefined {
  const routingService = inject(RoutingService);
  const ad = routingService.getAuxInput<{ ad?: Ad }>()?.ad;
  if (!ad) afterNextRender(() => routingService.navigateCloseModal());
  return ad;
}
