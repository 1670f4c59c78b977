/*
 * Checks which promo codes survive a calculation, first in judgePromos alone and then through the
 * widget with its validity request. open() plays the checkout: it stores and removes the codes
 * that the widget emits, and a Subject delivers the calculation results. A typed code thus passes
 * from the field to the request, to the order manager and to the next result, which settles the
 * field.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import type { Json } from '../../../model/data';
import type { CalculatedOrder } from '../../../model/order/order-records';
import { judgePromos } from './applied-promos';
import { PromoCodeInputComponent } from './promo-code-input.component';

describe('judgePromos', () => {
  // The two entries for A differ only in the type of their id. Ids are compared as text, so both
  // match discount 1, and the second is dropped as a duplicate. B has no id and can only be kept
  // by its text.
  const promos = [{ code: 'A', discountId: '1' }, { code: 'B' }, { code: 'A', discountId: 1 }];

  it.each<[string, CalculatedOrder, boolean, string[]]>([
    ['by its discount, once', { promotions: [{ id: 1 }] }, true, ['A']],
    ['by its exact text', { promoCodes: ['a', 'B'] }, true, ['B']],
    ['by the single code where there is one', { promoCode: 'B', promoCodes: ['A'] }, false, ['B']],
    ['unless it has failed', { promoCodes: ['A', 'B'], failedPromos: [{ id: 1 }] }, true, ['B']],
  ])('keeps a code %s', (_, result, isMulti, kept) => {
    expect(judgePromos(promos, result, isMulti).survivors.map(({ code }) => code)).toEqual(kept);
  });
});

describe('PromoCodeInputComponent', () => {
  function open(context: Json = {}) {
    const { orderManager } = enterStore([{}], { config: { isMultiPromoCode: true } }, 'takeaway', context);
    // A plain Subject replays nothing: a result counts only if the widget began to listen before
    // it was sent.
    const results = new Subject<CalculatedOrder | undefined>();
    const fixture = TestBed.createComponent(PromoCodeInputComponent);
    fixture.componentRef.setInput('$calculateSubject', results);
    fixture.detectChanges();
    const widget = fixture.componentInstance;
    widget.promoCodeSubmit.subscribe((code) => orderManager.setPromoCodes(code));
    widget.promoCodeRemoveClicked.subscribe((code) => orderManager.removeFromPromoCodes(code));
    const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
    const submit = (code: string) => {
      field.value = code;
      field.dispatchEvent(new Event('input'));
      widget.handleCodeSubmit();
      return TestBed.inject(HttpTestingController).match(({ url }) => url.includes('validity'));
    };
    // Returns the codes after the widget has written its own list into the result object.
    const calculate = (result: CalculatedOrder) => (results.next(result), result.promoCodes);
    return { widget, field, submit, calculate, results, orderManager };
  }

  it("lets a code go although another keeps its discount, and asks with the food court's id", () => {
    const { widget, submit, calculate } = open({ court: { id: 50 } });
    for (const code of ['A', 'B']) {
      // The widget trims only white space on submitting, so the full stop must have left the
      // field's value before that.
      const [validity] = submit(`${code}. `);
      expect(validity.request.urlWithParams).toContain(`code=${code}&ptype=Court&pid=50`);
      validity.flush({ data: { valid: true, discountId: 7 } });
      calculate({ promotions: [{ id: 7 }] });
    }
    widget.handleCodeRemoved('A');
    // Discount 7 is still in force and would vouch for A as well; A stays away because the widget
    // and the order manager have both dropped it.
    expect(calculate({ promotions: [{ id: 7 }] })).toEqual(['B']);
  });

  it('has an order wait for a code that was typed and not applied, until it is refused', () => {
    const { widget, field, calculate, orderManager } = open();
    const type = (code: string) => {
      field.value = code;
      field.dispatchEvent(new Event('input'));
    };
    const requests = () => TestBed.inject(HttpTestingController).match(({ url }) => url.includes('validity'));
    expect(widget.submitTyped()).toBe(false);
    type('NOPE');
    // The second call finds the field disabled and sends no further request, but the order still
    // has to wait.
    expect([widget.submitTyped(), widget.submitTyped()]).toEqual([true, true]);
    const [validity, ...more] = requests();
    validity.flush({ data: { valid: false } });
    expect([more, widget.submitTyped()]).toEqual([[], false]);

    type('A');
    expect(widget.submitTyped()).toBe(true);
    requests()[0].flush({ data: { valid: true, discountId: 7 } });
    calculate({ promotions: [{ id: 7 }] });
    expect([field.value, widget.submitTyped()]).toEqual(['', false]);

    // It asks for a minimum, which one more dish reaches.
    type('FROM100');
    expect(widget.submitTyped()).toBe(true);
    requests()[0].flush({ data: { valid: true, discountId: 8 } });
    calculate({ failedPromos: [{ id: 8 }] });
    // The failed calculation leaves the code in the field and notes the total at which it was
    // refused. Up to that total it holds up no order.
    expect([field.value, widget.submitTyped()]).toEqual(['FROM100', false]);
    // Now the total is above the noted one, so the same code counts as new again.
    orderManager.order!.total += 20;
    expect(widget.submitTyped()).toBe(true);
  });

  it('asks nothing first with an outside CRM, and keeps the code for another try after a failed calculation', () => {
    const { field, submit, results, orderManager } = open({ crm: { type: 'como' } });
    expect(submit('A')).toEqual([]);
    expect([orderManager.promoCodes, field.disabled]).toEqual([['A'], true]);
    // An undefined result judges no code, yet it ends the wait: the field is enabled again with
    // its text.
    results.next(undefined);
    expect([field.value, field.disabled]).toEqual(['A', false]);
  });
});
