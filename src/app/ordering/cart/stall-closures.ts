import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../core/context/app-context';
import { OrderManager } from '../../engine/order/order-manager';
import { findClosure } from '../../engine/store-entry/service-check';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { notices } from '../menu/store-status/no-service-notices';

/** In a food court the other stalls go on when one has closed. Its dishes stay in the cart, and have to say so. */
export class StallClosures {
  private readonly orderManager = inject(OrderManager);
  private readonly context = inject(AppContext);
  private readonly translate = inject(TranslateService);
  private readonly localeString = new LocaleStringPipe();

  /** What guests read of a stall that takes no orders now. */
  find(storeId: number | undefined): string | null {
    const { store, mode } = this.orderManager.findOm(storeId) ?? {};
    const code = store && findClosure(store, mode ?? '');
    if (!code) return null;
    const names = { mode: this.text(`byod.modes.${mode}`) };
    const title = this.text(`byod.components.no-service.${notices[code]?.title}`, names);
    const message =
      code === 'closed' && this.localeString.transform(store, this.context.userLang, 'closedMessage');
    return message ? `${title}. ${message}` : title;
  }

  /** The first one whose dishes are in the cart, by its name. */
  findInCart(): string | null {
    const { multi, managers } = this.orderManager;
    if (!multi) return null;
    for (const manager of managers) {
      const closure = !manager.isEmpty() && this.find(manager.store.id);
      if (closure) return `${this.localeString.transform(manager.store, this.context.userLang)}: ${closure}`;
    }
    return null;
  }

  private text(key: string, values?: object): string {
    return this.translate.instant(key, values) as string;
  }
}
