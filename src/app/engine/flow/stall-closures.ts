import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext } from '../../core/context/directory-context';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { OrderManager } from '../order/order-manager';
import type { StoreOrderManager } from '../order/store-order-manager';
import { notices } from '../store-entry/no-service-notices';
import { findClosure, type NoServiceCode } from '../store-entry/service-check';
import { StallCheck } from '../store-entry/stall-check';

/** In a food court the other stalls go on when one has closed. What it has in the cart can't be had then, and has to say so. */
export class StallClosures {
  private readonly orderManager = inject(OrderManager);
  private readonly stallCheck = new StallCheck();
  private readonly directoryContext = inject(DirectoryContext);
  private readonly context = inject(AppContext);
  private readonly translate = inject(TranslateService);
  private readonly localeString = new LocaleStringPipe();

  /** What guests read of a stall that takes no orders for the time of theirs. */
  find(storeId: number | undefined): string | null {
    const manager = this.orderManager.findOm(storeId);
    const code = manager && this.findCode(manager);
    if (!code) return null;
    if (code === 'onlyNow') return this.text('directory.pages.time-selection-page.only-now');
    const { store, mode } = manager;
    const isForLater = code === 'openinghours' && this.directoryContext.isAdvanceOrder();
    const notice = notices[isForLater ? 'openinghoursWithAdvanceOrder' : code];
    const title = this.text(`byod.components.no-service.${notice?.title}`, {
      mode: this.text(`byod.modes.${mode}`),
    });
    const message =
      code === 'closed' && this.localeString.transform(store, this.context.userLang, 'closedMessage');
    return message ? `${title}. ${message}` : title;
  }

  /** Those of all stalls that have dishes in the cart, by their names. */
  findInCart(): string[] {
    return this.filledStalls().flatMap(({ store }) => {
      const closure = this.find(store.id);
      return closure ? `${this.localeString.transform(store, this.context.userLang)}: ${closure}` : [];
    });
  }

  /** Where staff have closed all of them, no other time helps, and nothing would be left to order. */
  findForWholeCart(): string | null {
    const isByStaff = this.filledStalls().every(({ store, mode }) => findClosure(store, mode ?? ''));
    return (isByStaff && this.findInCart().join(' ')) || null;
  }

  findCode({ store, mode }: StoreOrderManager): NoServiceCode | null {
    return this.stallCheck.find(store, mode ?? '', this.directoryContext.getUnixTime());
  }

  private filledStalls(): StoreOrderManager[] {
    return this.orderManager.multi ? this.orderManager.filledManagers : [];
  }

  private text(key: string, values?: object): string {
    return this.translate.instant(key, values) as string;
  }
}
