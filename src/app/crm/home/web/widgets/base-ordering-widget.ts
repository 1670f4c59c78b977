import { Directive, inject, input } from '@angular/core';
import { DeepLinkService } from '../../../../core/platform/deep-link.service';
import { BaseHomeComponent, Id } from '../base-home-component';

/** A widget whose entries lead to something on the menu. */
@Directive({ host: { class: 'block' } })
export abstract class BaseOrderingWidget extends BaseHomeComponent {
  readonly mode = input<string | null>();
  readonly storeId = input<Id | null>();

  protected readonly deepLinkService = inject(DeepLinkService);

  /** True when the guest's earlier choice of store and mode has been dropped for the configured one. */
  protected leaveChoice(): boolean {
    if (this.directoryContext.isOrdering) return false;
    const isGift = this.routingService.getNavParams(this.routingService.getCurrentRoute(), 'mode') === 'web';
    const leaves = isGift || (!!this.dummyDefaultStoreId && !!this.dummyDefaultStoreMode);
    if (leaves) this.resetDirectoryAndDefaultStore();
    return leaves;
  }

  /** The menu page runs what has been queued. */
  protected startOrdering(queue: () => void): void {
    const [mode, storeId] = this.leaveChoice() ? [] : [this.mode(), this.storeId()];
    queue();
    this.routingService.navigateByUrl('#ordering', this.routingService.getCurrentRoute(), {
      back: true,
      mode,
      storeId,
      confirmedMode: mode ? null : false,
      confirmedStore: storeId ? null : false,
      brandId: this.context.brandId,
    });
  }
}
