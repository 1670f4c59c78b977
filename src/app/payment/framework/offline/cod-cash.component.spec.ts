import { Subject } from 'rxjs';
import { settle } from '../../../../testing/core';
import { openPaymentPage } from '../../../../testing/payment-page';

async function open(fields = {}, mode = 'delivery') {
  const page = openPaymentPage({ mode });
  page.orderContext.codCashNumber = 100;
  const calculateSubject$ = new Subject<object>();
  await page.choose(
    { gateway: 'cash', method: 'cod', showCodIntendedPayAmount: true, ...fields },
    { calculateSubject$ },
  );
  const field = page.element.querySelector<HTMLInputElement>('#cod-cash-number');
  const type = (value: string) => Object.assign(field!, { value }).dispatchEvent(new Event('input'));
  return {
    ...page,
    calculateSubject$,
    field,
    type,
    state: () => [page.slot.isValid(), page.orderContext.codCashNumber],
  };
}

describe('cash on delivery', () => {
  it('takes only an amount that covers what is left to pay, also when that rises', async () => {
    const { type, state, order, calculateSubject$ } = await open();
    order.grandTotal = 30;
    expect(state()).toEqual([false, 0]);
    type('24.99');
    expect(state()).toEqual([false, 0]);
    type('25');
    expect(state()).toEqual([true, 25]);

    calculateSubject$.next({});
    order.chargeAmount = 27;
    await settle();
    expect(state()).toEqual([false, 0]);
  });

  it.each([
    ['an optional amount', { intendedPayAmountOptional: true }, 'delivery', true],
    ['a takeaway order', {}, 'takeaway', false],
  ])("never posts an earlier order's cash with %s", async (_, fields, mode, asks) => {
    const { state, field } = await open(fields, mode);
    expect([...state(), !!field]).toEqual([true, 0, asks]);
  });
});
