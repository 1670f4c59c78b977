import { afterEveryRender, inject } from '@angular/core';
import { DialogService } from '../../../core/dialog/dialog.service';

/**
 * For a step in which a gateway's script may lay its own window over the page, such as 3-D Secure. The progress overlay stands in
 * the browser's top layer, where it would cover that window for good. Made within the component's injection context.
 */
export class GatewayWindow {
  private readonly dialogService = inject(DialogService);
  private isOpen = false;

  constructor() {
    afterEveryRender(() => {
      if (!this.isOpen) return;
      for (const layer of Array.from(document.querySelectorAll('app-progress-layer')))
        layer.removeAttribute('popover');
    });
  }

  /** Shows the overlay beneath such a window. The step hides it. */
  async during(step: () => Promise<void>): Promise<void> {
    this.isOpen = true;
    this.dialogService.superloading(true);
    await step().finally(() => (this.isOpen = false));
  }
}
