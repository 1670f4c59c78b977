import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { enterStore } from '../../../testing/enter-store';
import { OrderContext } from '../../core/context/order-context';
import { type ConfirmResult, DialogService } from '../../core/dialog/dialog.service';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { RoutingService } from '../../core/routing/routing.service';
import { InventoryManager } from '../../engine/menu/inventory-manager';
import type { OrderManager } from '../../engine/order/order-manager';
import type { Json } from '../../model/data';
import { AgreementService } from '../../ui/services/agreement.service';
import { CheckoutCartItemsComponent } from '../checkout/panels/checkout-cart-items.component';
import { LineActions } from './line-actions';
import { MobileCartPageComponent } from './mobile-cart-page.component';
import { ZeppaMembershipLinkCardComponent } from './zeppa-membership-link-card.component';

const key = (name: string) => `byod.components.cart.${name}`;
const suggestions = {
  recommendation: { id: 2, groupIds: [20], published: true },
  groups: [{ id: 20, items: [200, 201, 202, 203].map((id) => ({ id, name: `Side ${id}`, price: 1 })) }],
};

let orders: OrderManager;
let stock: Record<number, number>;

/** A store with dishes for 10 (100), 2 (101) and 3 (102). */
function start(ids: number[], menu: Json = {}, mode = 'takeaway') {
  const entered = enterStore([{ price: 10 }, { price: 2 }, { price: 3 }], menu, mode);
  orders = entered.orderManager;
  stock = {};
  vi.spyOn(TestBed.inject(InventoryManager), 'getInv').mockImplementation((item) => stock[item.id] ?? -1);
  ids.forEach((id) => orders.addSingleItemById(id));
  const dialogs = TestBed.inject(DialogService);
  const answer = new Subject<ConfirmResult>();
  return {
    ...entered,
    answer,
    alert: vi.spyOn(dialogs, 'showAlert').mockReturnValue(undefined),
    toast: vi.spyOn(dialogs, 'showToast').mockReturnValue(),
    confirm: vi.spyOn(dialogs, 'showConfirm').mockReturnValue(answer),
    aux: vi.spyOn(dialogs, 'openAux').mockReturnValue(),
    navigate: vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue(),
    modal: vi.spyOn(TestBed.inject(RoutingService), 'navigateModal').mockReturnValue(),
  };
}

function showPage() {
  const fixture = TestBed.createComponent(MobileCartPageComponent);
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  const checkOut = () => page.querySelector<HTMLElement>('.ui-action-bar button')!.click();
  return { page, checkOut };
}

afterEach(() => vi.useRealTimers());

describe('the way from the cart to the checkout', () => {
  it.each<[string, Json, string, number, string | null]>([
    ['below the minimum', { settings: { minTakeawayTotal: 20.01 } }, 'takeaway', -1, key('min-order-update')],
    ['at the minimum', { settings: { minTakeawayTotal: 20 } }, 'takeaway', -1, null],
    ['beyond the stock', {}, 'takeaway', 1, key('current-stock')],
    ['with all the stock', {}, 'takeaway', 2, null],
    [
      'above the maximum',
      { settings: { maxTakeawayTotal: 19 } },
      'takeaway',
      -1,
      key('max-order-amount-reached'),
    ],
    ['with too many units for a table', { maxItems: 1 }, 'byod', -1, key('max-order-amount-reached')],
    ['with as many units as a table may have', { maxItems: 2 }, 'byod', -1, null],
    [
      'for a delivery without an address',
      {},
      'delivery',
      -1,
      'byod.components.no-service.input-address-order',
    ],
  ])('%s', (_, menu, mode, left, message) => {
    const { alert, toast, navigate } = start([100, 100], menu, mode);
    stock[100] = left;
    TestBed.inject(OrderContext).spot = mode === 'byod' ? 'A1' : null;
    showPage().checkOut();
    expect(alert.mock.calls[0]?.[1] ?? toast.mock.calls[0]?.[0] ?? null).toBe(message);
    expect(navigate.mock.calls.map(([path]) => path)).toEqual(message ? [] : ['/order/store/900/checkout']);
  });

  it('leads through suggestions that can be had, the agreements and the payment methods', () => {
    const config = { upSellItemPopup: true, cartPaymentMethodPrompt: true };
    const { aux, modal, navigate, orderContext } = start([100, 200], { ...suggestions, config });
    Object.assign(stock, { 201: 0, 203: -999 });
    const agreements = vi.spyOn(TestBed.inject(AgreementService), 'showListofAgreements').mockReturnValue();
    orderContext.next('availableCategories', []);
    const { page, checkOut } = showPage();
    expect(page.querySelector('app-upsell-strip')).toBeNull();

    checkOut();
    const [path, input, , goOn] = aux.mock.calls[0];
    expect([path, input]).toMatchObject(['order/dialog/upsell', { items: [{ id: 202 }] }]);
    expect(agreements).not.toHaveBeenCalled();
    goOn!({});
    expect(modal).not.toHaveBeenCalled();
    agreements.mock.calls[0][2]?.();
    expect(modal.mock.calls[0][0]).toBe('order/dialog/payment-selector');
    expect(navigate).not.toHaveBeenCalled();
  });

  it('suggests nothing to a guest who is asked for something first, and would read it again', () => {
    const { alert, aux } = start([100], { ...suggestions, config: { upSellItemPopup: true } }, 'delivery');
    showPage().checkOut();
    expect([alert.mock.calls.length, aux.mock.calls.length]).toEqual([1, 0]);
  });

  it('is open with a sold-out accessory, which the cart has no button for', () => {
    const { navigate } = start([100, 101]);
    orders.order!.orderitems[1].categoryType = 'accessory';
    stock[101] = 0;
    showPage().checkOut();
    expect(navigate).toHaveBeenCalledOnce();
  });

  it('leads to the menu that the guest has left before it came, which then opens the cart', () => {
    const { navigate, orderContext } = start([100]);
    orderContext.clear();
    orderContext.enter(900, 'dinein', null);
    showPage();
    expect(navigate.mock.calls.map(([path]) => path)).toEqual(['/order/store/900/mode/dinein']);
    expect(TestBed.inject(DeepLinkService).orderActions).toMatchObject([
      { action: 'openCart', params: { storeId: 900 } },
    ]);
  });

  it('is not opened once more by the next menu for a guest who has found it already', () => {
    start([100]);
    const links = TestBed.inject(DeepLinkService);
    links.addPendingOpenCart();
    showPage();
    expect(links.orderActions).toEqual([]);
  });

  it('counts accessories and unlocked items, but gives them no row', () => {
    start([100, 101, 102]);
    const [, accessory, unlocked] = orders.order!.orderitems;
    accessory.category = { ...accessory.category, type: 'accessory' } as typeof accessory.category;
    unlocked.categoryType = 'unlockItem';
    const { page } = showPage();
    expect(page.querySelectorAll('.cart-line')).toHaveLength(1);
    expect(page.querySelector('.cart-summary')?.textContent).toMatch(/items\s+3.*\$ 10$/s);
  });
});

it('lists the box of a dish at the checkout, and counts it among no dishes', () => {
  start([100, 101]);
  const [, box] = orders.order!.orderitems;
  box.category = { ...box.category, type: 'unlock' } as typeof box.category;
  expect(showPage().page.querySelector('.cart-summary')?.textContent).toMatch(/items\s+1\D/s);
  const fixture = TestBed.createComponent(CheckoutCartItemsComponent);
  fixture.componentRef.setInput('isEdited', true);
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  expect(page.querySelectorAll('app-line-items')).toHaveLength(2);
  expect(page.querySelectorAll('app-quantity-stepper')).toHaveLength(1);
});

describe('the buttons of a line', () => {
  const make = () => TestBed.runInInjectionContext(() => new LineActions(() => true));
  const lines = () => orders.order!.orderitems.map(({ items, quantity }) => `${quantity}x${items[0].id}`);
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout'] }));

  it('ask once before a line goes, however often they are tapped', () => {
    const { confirm, answer } = start([100, 100, 101]);
    const [actions, [line]] = [make(), orders.order!.orderitems];
    actions.removeIconClick(line, null, true);
    actions.removeIconClick(line, null, true);
    answer.next('confirm');
    vi.advanceTimersByTime(300);
    // Its row is still fading out.
    actions.removeIconClick(line);
    actions.addIconClick(line);
    expect(confirm).toHaveBeenCalledOnce();
    expect([lines(), line.quantity]).toEqual([['1x101'], 0]);
  });

  it('do nothing when the answer comes after the order has gone', () => {
    const { answer } = start([100]);
    make().removeIconClick(orders.order!.orderitems[0]);
    answer.next('confirm');
    orders.clear();
    expect(() => vi.advanceTimersByTime(300)).not.toThrow();
  });

  it('put the copy of a set right behind it, as far as the stock goes', () => {
    const { alert } = start([100, 101, 102]);
    const [actions, [set]] = [make(), orders.order!.orderitems];
    set.combo = true;
    stock[100] = 2;
    actions.addExistingOrderItem(set);
    actions.addExistingOrderItem(set);
    vi.advanceTimersByTime(300);
    expect(lines()).toEqual(['1x100', '1x100', '1x101', '1x102']);
    expect(alert).toHaveBeenCalledExactlyOnceWith('', key('dialog-insufficient-stock'));
  });
});

describe('the link to the outside loyalty programme', () => {
  it('keeps the id through a failed check, sends it once at a time, and forgets it when the guest confirms', () => {
    const { orderContext, alert } = start([]);
    vi.spyOn(console, 'error').mockReturnValue();
    const http = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(ZeppaMembershipLinkCardComponent);
    const card = fixture.nativeElement as HTMLElement;
    const tapLast = () => {
      fixture.detectChanges();
      [...card.querySelectorAll('button')].at(-1)!.click();
      fixture.detectChanges();
    };
    const check = () => http.expectOne(({ url }) => url.includes('login/check.json'));
    document.body.append(card);
    tapLast();
    const field = card.querySelector('input')!;
    field.value = '912340000012345';
    field.dispatchEvent(new Event('input'));

    tapLast();
    tapLast();
    check().error(new ProgressEvent('error'));
    expect(alert).toHaveBeenCalledOnce();
    tapLast();
    check().flush({ data: { exist: { code: true } } });
    tapLast();
    tapLast();
    expect(orderContext.memberCode).toBe('912340000012345');
    tapLast();
    expect(orderContext.memberCode).toBeNull();
  });
});
