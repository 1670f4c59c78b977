/*
 * Starts the services on a fake backend and, with `enterStore()`, takes them as far as an open,
 * empty order at a store. The services are shared through TestBed, so whatever a test injects
 * later sees the same store and order. `startServices()` alone serves tests that build their own
 * store.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { SettingManager } from '../app/core/config/setting-manager';
import { DirectoryContext } from '../app/core/context/directory-context';
import { OrderContext } from '../app/core/context/order-context';
import { LAZY_CODE } from '../app/core/routing/lazy-code-table';
import { OrderManager } from '../app/engine/order/order-manager';
import type { Json } from '../app/model/data';
import { pageGlobal } from '../app/model/page-global';
import type { Store } from '../app/model/store/store';
import { makeStore, menuOf } from './make-store';

/**
 * The store and the two services that hold its order, ready for adding items.
 */
export interface Entered {
  store: Store;
  orderManager: OrderManager;
  orderContext: OrderContext;
}

/** The services with a fake backend, on a page of the brand 2 (or what the context says). */
export function startServices(context: Json = {}): HttpTestingController {
  // The context's fields win over the two defaults and must be set before the services are
  // created, so that they can read them at their start.
  pageGlobal().context = { groupId: 1, brandId: 2, ...context };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      provideTranslateService(),
      { provide: LAZY_CODE, useValue: {} },
    ],
  });
  // Fixes the test module, so providers cannot be added after this call.
  return TestBed.inject(HttpTestingController);
}

/** The ordering services with an empty order at a store that has these items. */
export function enterStore(items: Json[], menu: Json = {}, mode = 'takeaway', context: Json = {}): Entered {
  // Has to come first: the injections below would otherwise create the module without its
  // providers.
  startServices(context);
  const store = makeStore(menuOf(items, menu));
  const orderContext = TestBed.inject(OrderContext);
  const orderManager = TestBed.inject(OrderManager);
  TestBed.inject(DirectoryContext).state = { asap: true };
  // The settings and the order context both get the menu before the store is entered and an order
  // is created for it.
  TestBed.inject(SettingManager).setStoreMenu(store);
  orderContext.setMenu(store);
  orderContext.currentOrder = orderManager;
  orderContext.enter(store.id, mode);
  // Uses the same mode as `enter` above, so the context and the order agree.
  orderManager.createOrder(store, mode);
  // Comes last, when the store, the mode and a new order are all in place.
  orderContext.checkRestoreOrder();
  return { store, orderManager, orderContext };
}
