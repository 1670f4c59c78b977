import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { first } from 'rxjs';
import { isOfPosts, isOrdered } from '../storage/posts';
import { DirectoryContext } from './directory-context';
import type { OrderContext } from './order-context';
import { loadWithoutTable } from './places';

/** These pages load anew when their cart ends. On any other, somebody may be typing, or paying for something else. */
const showsCart = () => /^\/home\b|\/(mode|cart|checkout)\b/.test(location.pathname);
/** A dialog that has closed hands its dish over a moment later. */
const BEFORE_DISH = 100;

/** A page may stay open while its cart ends elsewhere: another tab has ordered it, or the guest has left its table hours ago. */
export function followCart(context: OrderContext): void {
  const [directory, router] = [inject(DirectoryContext), inject(Router)];

  const endOrdered = (): void => {
    const cart = context.currentOrder?.getOrder() ?? context.previousOrder;
    if (!cart || !isOrdered(cart)) return;
    // A dish may be half chosen above the menu: whoever takes it has a cart that was not ordered. And a payment goes on to its end.
    if (context.isPaying || /^[^?]+\(/.test(router.url))
      return void router.events
        .pipe(first((event) => event instanceof NavigationEnd))
        .subscribe(() => setTimeout(endOrdered, BEFORE_DISH));
    if (showsCart()) return location.reload();
    context.previousOrder = null;
    context.currentOrder?.forget();
    directory.emptyBag();
  };
  addEventListener('storage', (event) => isOfPosts(event) && endOrdered());
  // A page that the browser has put aside has heard nothing.
  addEventListener('pageshow', ({ persisted }) => persisted && endOrdered());

  addEventListener('visibilitychange', () => {
    const isBusy = context.isCartSetAside || context.isPaying;
    if (document.hidden || isBusy || !directory.leaveTable()) return;
    // The menu begins anew on the way back to it.
    if (!showsCart()) return void (context.storeId = null);
    const order = context.currentOrder?.getOrder();
    if (order) order.spot = undefined;
    context.save();
    // It is written by then.
    context.restore(() => loadWithoutTable(context.initMode));
  });
}
