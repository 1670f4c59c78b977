import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../testing/enter-store';
import { PreorderContext } from '../core/context/preorder-context';
import { LazyService } from '../core/routing/lazy.service';
import type { OrderLimits } from '../engine/store-entry/order-limits';
import type { PreorderPosting } from '../engine/store-entry/preorder-posting';
import { ByodModule } from './byod.module';

it('has the limits of an order, and what saves it, at the manager that others know by name', () => {
  const { orderManager } = enterStore([{ price: 12 }], { settings: { maxTakeawayTotal: 10 } });
  TestBed.runInInjectionContext(() => new ByodModule());
  type Named = Pick<OrderLimits, keyof OrderLimits> & Pick<PreorderPosting, keyof PreorderPosting>;
  const manager = TestBed.inject(LazyService).getService<Named>('OrderContextManager')!;
  expect(manager.disableCheckout()).toBe(true);
  orderManager.addSingleItemById(100);
  expect(manager.disableCheckout()).toBe(false);
  expect(manager.isMaxOrderAmountAllowedBreached()).toEqual({ valid: false, maxAmountAllowed: 10 });
  manager.savePreOrder();
  expect(TestBed.inject(PreorderContext).data?.order?.total).toBe(12);
});
