/*
 * Enters a store, prepares an order to pay and draws a small component whose template is only a
 * place for payment methods. `choose` has the manager turn a payment config into a descriptor and
 * loads it through the slot into that place; `load` takes a descriptor directly. `pay` then starts
 * the payment through the same slot and collects what comes back.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MemberContext } from '../app/core/context/member-context';
import type { Json } from '../app/model/data';
import type { Member } from '../app/model/member/member';
import type { PaymentConfig } from '../app/model/order/payment';
import type { PaymentHooks, PaymentStartResult } from '../app/payment/framework/base/host-contract';
import { PaymentMethodHostDirective } from '../app/payment/framework/base/payment-method-host.directive';
import { PaymentSlot } from '../app/payment/framework/base/payment-slot';
import type { PaymentDescriptor } from '../app/payment/framework/methods/payment-descriptor';
import { PaymentManager } from '../app/payment/framework/methods/payment-manager';
import { enterStore } from './enter-store';

@Component({ imports: [PaymentMethodHostDirective], template: '<ng-template paymentMethodHost />' })
class PaymentPageComponent {
  readonly slot = new PaymentSlot();
  readonly place = viewChild.required(PaymentMethodHostDirective);
}

export interface PaymentPlan {
  /** The store's own settings. */
  config?: Json;
  /**
   * Despite its name, this is spread into the options for entering the store, beside `config`; a
   * `config` in here would replace the one above.
   */
  menu?: Json;
  context?: Json;
  mode?: string;
  /**
   * Signed in before the page is created; `signIn` does the same for a test that needs it later.
   */
  member?: Json;
}

/** A page that hosts payment methods, at a store with an order of 25. */
export function openPaymentPage({ config, menu, context, mode, member }: PaymentPlan = {}) {
  const entered = enterStore([], { config, ...menu }, mode, context);
  // `Object.assign` returns its target, so `order` is the very object that `getOrder` gave, and a
  // test can change its amounts through it.
  const order = Object.assign(entered.orderManager.getOrder()!, { grandTotal: 25, chargeAmount: 25 });
  entered.orderContext.currentOrder = entered.orderManager;
  const signIn = (record: Json) => TestBed.inject(MemberContext).setMember(record as unknown as Member);
  if (member) signIn(member);
  const fixture = TestBed.createComponent(PaymentPageComponent);
  fixture.detectChanges();
  const { slot, place } = fixture.componentInstance;
  const manager = TestBed.inject(PaymentManager);
  // Reads the place at each load, after the first draw has made the view that the required query
  // looks in.
  const load = (descriptor: PaymentDescriptor | null, hooks?: PaymentHooks) =>
    slot.load(place().viewContainerRef, descriptor, hooks)!;

  return {
    ...entered,
    order,
    fixture,
    slot,
    manager,
    load,
    signIn,
    http: TestBed.inject(HttpTestingController),
    element: fixture.nativeElement as HTMLElement,
    choose: async (payment: PaymentConfig, hooks?: PaymentHooks) =>
      load(await manager.config2Component(payment), hooks),
    /** The lists fill as the component answers. */
    pay() {
      // Returned at once, so the lists may still be empty then; a test has to wait if the method
      // answers later. Repeated answers are kept in their order.
      const answers = { results: [] as PaymentStartResult[], failures: [] as unknown[] };
      slot.startPayment(
        (result) => answers.results.push(result),
        (error) => answers.failures.push(error),
      );
      return answers;
    },
  };
}
