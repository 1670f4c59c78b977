import { DestroyRef, type Injector, NgZone, afterNextRender } from '@angular/core';

/** Takes the step once the next drawing is on the screen, unless its owner is gone by then. What lies below the fold can wait so long. */
export function afterDrawing(injector: Injector, step: () => void): void {
  const owner = injector.get(DestroyRef);
  const zone = injector.get(NgZone);
  const take = () => owner.destroyed || zone.run(step);
  // A timer alone can come before the frame.
  afterNextRender(() => requestAnimationFrame(() => setTimeout(take)), { injector });
}
