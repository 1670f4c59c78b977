import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { MemberContext } from '../../../core/context/member-context';
import type { PaymentDescriptor } from './payment-descriptor';
import { PaymentSelectorWithBigIconComponent } from './payment-selector-with-big-icon.component';
import { PaymentSelectorComponent } from './payment-selector.component';

const entry = (name: string, fields: object = {}) =>
  ({ id: name, method: name, name, iconName: [], ...fields }) as unknown as PaymentDescriptor;
const card = entry('card');
const cash = entry('cash', { label: 'Counter, Table' });

@Component({
  imports: [PaymentSelectorComponent, PaymentSelectorWithBigIconComponent],
  template: `
    @if (big()) {
      <app-payment-selector-with-big-icon
        [supportedConfigs]="methods()"
        [selectedConfig]="chosen()"
        [selectedSubPayment]="sub()"
        [expanded]="open()"
        (selected)="chosen.set($event)"
        (subPaymentSelected)="sub.set($event)"
        (expansionChanged)="open.set($event)"
      />
    } @else {
      <app-payment-selector
        [supportedConfigs]="methods()"
        [selectedConfig]="chosen()"
        [selectedSubPayment]="sub()"
        [expanded]="open()"
        (selected)="chosen.set($event)"
        (subPaymentSelected)="sub.set($event)"
        (expansionChanged)="open.set($event)"
        ><iframe title="Card"></iframe
      ></app-payment-selector>
    }
  `,
})
class PageComponent {
  readonly big = signal(false);
  readonly methods = signal<PaymentDescriptor[]>([]);
  readonly chosen = signal<PaymentDescriptor | null>(card);
  readonly sub = signal<string | null>(null);
  readonly open = signal(true);
}

function show(methods: PaymentDescriptor[], big = false) {
  const { orderContext, orderManager } = enterStore([]);
  orderContext.currentOrder = orderManager;
  const fixture = TestBed.createComponent(PageComponent);
  const page = fixture.componentInstance;
  const element: HTMLElement = fixture.nativeElement;
  page.big.set(big);
  page.methods.set(methods);
  fixture.detectChanges();
  const tap = (text: string) => {
    [...element.querySelectorAll('button')].find((button) => button.textContent.includes(text))!.click();
    fixture.detectChanges();
    return [page.chosen()?.name, page.sub(), page.open()];
  };
  return { fixture, element, page, tap, orderContext, orderManager };
}

it.each([false, true])('chooses a method with sub-payments only with one of those (big icons: %s)', (big) => {
  const { tap } = show([card, cash], big);
  expect(tap('payments.cash')).toEqual(['card', null, true]);
  expect(tap('Table')).toEqual(['cash', 'Table', !big]);
  if (big) tap('payment-method');
  expect(tap('payments.card')).toEqual(['card', null, !big]);
});

it("shows the form of the only method, and keeps a gateway's frame while the list comes and folds", () => {
  const { element, page, fixture, tap } = show([card]);
  const frame = element.querySelector('iframe')?.contentWindow;
  expect(frame).toBeTruthy();
  expect(element.querySelector('button')).toBeNull();

  page.methods.set([cash, card]);
  fixture.detectChanges();
  expect(tap('choose-method')).toEqual(['card', null, false]);
  expect(element.querySelector('iframe')?.contentWindow === frame).toBe(true);
});

it('tops the e-wallet up without choosing it', () => {
  const btnCallback = vi.fn();
  const { tap } = show([entry('ewallet', { button: true, btnName: 'top-up', btnCallback }), card]);
  expect(tap('top-up')[0]).toBe('card');
  expect(btnCallback).toHaveBeenCalledOnce();
});

it.each([
  [0, undefined, true],
  [2500, undefined, true],
  [2980, undefined, false],
  [2500, 2980, true],
  [2500, 2500, false],
])(
  'with %i in the wallet, and a price in credit of %s, says that it is short: %s',
  (balance, price, isShort) => {
    const wallet = entry('ewallet', { paymentDesc1: 'ewallet.ewallet-desc1' });
    const { element, fixture, page, orderManager } = show([card]);
    Object.assign(TestBed.inject(MemberContext), {
      member: { id: '1', ecredit: { balance, smallestCurrencyUnit: 2 } },
    });
    Object.assign(orderManager.order!, { chargeAmount: 29.8, eqvEcreditAmt: price });
    page.methods.set([wallet, card]);
    fixture.detectChanges();
    expect(element.textContent.includes('not-enough-balance')).toBe(isShort);
  },
);

it('leaves the posted order to the page that follows', () => {
  const { fixture, orderContext } = show([card]);
  orderContext.setResponsePostedOrderJson({ data: { id: 7 } });
  fixture.destroy();
  expect(orderContext.responsePostedOrderJson?.data.id).toBe(7);
});
