import { afterEveryRender, inject } from '@angular/core';
import { DialogService } from '../../../core/dialog/dialog.service';

/**
 * For a step in which a gateway's script may lay its own window over the page, such as 3-D Secure. The progress overlay stands in
 * the browser's top layer, where it would cover that window for good. Made within the component's injection context.
 */
export class GatewayWindow {
  private readonly dialogService = inject(DialogService);
  /** What the page held when the step began; null outside a step. */
  private ownParts: Set<Element> | null = null;

  constructor() {
    afterEveryRender(() => {
      if (!this.ownParts) return;
      document.querySelector('.progress-dialog')?.closest('[popover]')?.removeAttribute('popover');
      // An overlay that opens after the window also hides it from screen readers.
      for (const part of Array.from(document.body.children))
        if (!this.ownParts.has(part)) part.removeAttribute('aria-hidden');
    });
  }

  /** Shows the overlay beneath such a window. The step hides it. */
  async during(step: () => Promise<void>): Promise<void> {
    this.ownParts = new Set(Array.from(document.body.children));
    this.dialogService.superloading(true);
    await step().finally(() => (this.ownParts = null));
  }
}
