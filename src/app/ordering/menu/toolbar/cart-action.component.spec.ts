import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import { PreorderPosting } from '../../../engine/store-entry/preorder-posting';
import { CartActionComponent } from './cart-action.component';

interface Case {
  case: string;
  mode?: string;
  inputs?: Partial<CartActionComponent>;
  settings?: object;
  /** Nothing has been ordered yet. */
  empty?: boolean;
  label: string;
  leads: string[];
}

describe('CartActionComponent', () => {
  const list = { cartPage: false };
  const skipsCart = { menu: { checkoutFlow: 'checkout' } };
  const belowMinimum = { checkOrderMin: { value: 50, status: true } };

  it.each<Case>([
    { case: 'the cart', label: 'checkout', leads: ['checkout'] },
    { case: 'a menu list', inputs: list, label: 'view-cart', leads: ['checkout'] },
    { case: 'a table', mode: 'byod', inputs: list, label: 'confirm', leads: ['checkout'] },
    { case: 'an empty order', empty: true, label: 'checkout', leads: [] },
    {
      case: 'an empty order that may go on',
      empty: true,
      settings: { allowEmptyOrderToCart: true },
      label: 'checkout',
      leads: ['checkout'],
    },
    { case: 'an order that waits', inputs: { notConfirmed: true }, label: 'checkout', leads: [] },
    { case: 'too small an order', inputs: belowMinimum, label: 'checkout', leads: ['alert $50'] },
    { case: 'a pre-order', mode: 'preorder', label: 'save-order', leads: ['saved', 'order-saved'] },
    { case: 'a pre-order list', mode: 'preorder', inputs: list, label: 'view-cart', leads: ['cart'] },
    { case: 'a kiosk order', mode: 'prekiosk', label: 'save-order', leads: ['prekiosk-order-status'] },
    { case: 'a kiosk list', mode: 'prekiosk', inputs: list, label: 'view-cart', leads: ['checkout'] },
    {
      case: 'a kiosk list without cart page',
      mode: 'prekiosk',
      inputs: list,
      settings: skipsCart,
      label: 'view-cart',
      leads: ['prekiosk-order-status'],
    },
    {
      case: 'the cart of a guest who only looks',
      mode: 'view',
      inputs: { cart: true },
      label: 'select-dining-preference',
      leads: ['modes'],
    },
    { case: 'the cart itself', inputs: { cart: true }, label: '', leads: [] },
  ])('leads on from $case', async ({ mode, inputs = {}, settings, empty, label, leads }) => {
    const { orderManager } = enterStore([{ price: 5 }], {}, mode);
    const led: string[] = [];
    Object.assign(TestBed.inject(SettingManager).merged, settings);
    TestBed.inject(AppContext).currencySign = '$';
    vi.spyOn(orderManager, 'isEmpty').mockReturnValue(!!empty);
    vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockImplementation((path) => {
      led.push(path.replace('/order/store/900/', ''));
    });
    const preorders = TestBed.inject(PreorderPosting);
    vi.spyOn(preorders, 'savePreOrder').mockImplementation(() => void led.push('saved'));
    vi.spyOn(preorders, 'handlePrekiosk').mockImplementation((order, _, done) => done(order));
    vi.spyOn(TestBed.inject(OrderFlowManager), 'showModeSelectorForCart').mockImplementation(
      () => void led.push('modes'),
    );

    const fixture = TestBed.createComponent(CartActionComponent);
    const { t } = fixture.componentInstance;
    vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockImplementation((_, message) => {
      led.push(message);
      return undefined;
    });
    t.setTranslation('en', { byod: { components: { cart: { 'min-order-update': 'alert {{price}}' } } } });
    t.use('en');
    fixture.componentInstance.checkout.subscribe(() => led.push('checkout'));
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();

    const button = (fixture.nativeElement as HTMLElement).querySelector('button');
    button?.click();
    expect(button?.textContent.trim().split('.').at(-1) ?? '').toBe(label);
    expect(led).toEqual(leads);
  });
});
