import { DestroyRef, type Injector, NgZone, afterNextRender } from '@angular/core';

/**
 * Takes the step once the next drawing is on the screen, unless its owner is gone by then. What lies below the fold can wait so long.
 * The step changes signals: it runs outside Angular's zone, so that only what reads them is checked and not the whole page.
 */
export function afterDrawing(injector: Injector, step: () => void): void {
  const owner = injector.get(DestroyRef);
  const zone = injector.get(NgZone);
  const take = () => owner.destroyed || step();
  // A timer alone can come before the frame.
  const wait = () => requestAnimationFrame(() => setTimeout(take));
  afterNextRender(() => zone.runOutsideAngular(wait), { injector });
}
