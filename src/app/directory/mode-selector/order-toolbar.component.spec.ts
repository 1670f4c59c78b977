import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { startCore } from '../../../testing/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { OrderContext } from '../../core/context/order-context';
import { PlatformService } from '../../core/platform/platform.service';
import { LAZY_CODE } from '../../core/routing/lazy-code-table';
import { RoutingService } from '../../core/routing/routing.service';
import { OrderManager } from '../../engine/order/order-manager';
import { OrderToolbarComponent } from './order-toolbar.component';

interface Setting {
  inputs?: object;
  query?: object;
  url?: string;
  court?: object;
  embedded?: boolean;
}

describe('OrderToolbarComponent', () => {
  async function show({ inputs = {}, query = {}, url = '', court, embedded = false }: Setting) {
    const snapshot = { data: {}, params: {}, queryParams: query };
    await TestBed.configureTestingModule({ imports: [OrderToolbarComponent] }).compileComponents();
    startCore({ groupId: 1, brandId: 2 }, [
      { provide: LAZY_CODE, useValue: {} },
      { provide: ActivatedRoute, useValue: { snapshot } },
    ]);
    vi.spyOn(TestBed.inject(RoutingService), 'getCurrentRoute').mockReturnValue(url);
    vi.spyOn(TestBed.inject(PlatformService), 'isEmbedded').mockReturnValue(embedded);
    TestBed.inject(OrderContext).court = court as never;
    const bindings = Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value));
    const fixture = TestBed.createComponent(OrderToolbarComponent, { bindings });
    await fixture.whenStable();
    return { fixture, bar: fixture.nativeElement as HTMLElement };
  }

  it.each<[string, Setting, boolean]>([
    ['takeaway', { inputs: { mode: 'takeaway' } }, true],
    ['a kiosk', { inputs: { mode: 'kiosk' } }, false],
    ['a look at the menu', { inputs: { mode: 'web' } }, false],
    ["a look at a brand's menu", { inputs: { mode: 'web' }, query: { brandId: 2 } }, true],
    ['an address for looking', { url: '/order/store/3/favorite-item?mode=web' }, false],
  ])('tells what is being ordered for %s: %#', async (_, setting, shown) => {
    const { bar } = await show(setting);
    const copies = () => bar.querySelectorAll('app-mode-selector-directory').length;
    await vi.waitFor(() => expect(copies()).toBe(shown ? 2 : 0));
  });

  it.each<[string, Setting, boolean]>([
    ['a page that asks for it', {}, true],
    ['a court', { court: { id: 5 } }, false],
    ['a court in the address', { query: { courtId: 5 } }, false],
    ['a court in a mini-program', { court: { id: 5 }, embedded: true }, true],
  ])('has a back button for %s: %#', async (_, setting, shown) => {
    const { bar } = await show({ ...setting, inputs: { showBack: true } });
    expect(!!bar.querySelector('.back-btn')).toBe(shown);
  });

  it('opens the cart with the compact button', async () => {
    const { fixture, bar } = await show({});
    const taps: string[] = [];
    fixture.componentInstance.checkout.subscribe(() => taps.push('cart'));
    expect(bar.querySelector('.shopping-cart-btn')).toBeNull();

    TestBed.inject(SettingManager).merged['toolbarCartButton'] = true;
    const redraw = async () => {
      fixture.changeDetectorRef.markForCheck();
      fixture.detectChanges();
      await fixture.whenStable();
      return bar.querySelector<HTMLButtonElement>('.shopping-cart-btn')!;
    };
    (await redraw()).click();
    const orderManager = TestBed.inject(OrderManager);
    vi.spyOn(orderManager, 'isEmpty').mockReturnValue(false);
    vi.spyOn(orderManager, 'getCount').mockReturnValue(3);
    const button = await redraw();
    button.click();
    expect([taps, button.textContent.includes('3')]).toEqual([['cart'], true]);
  });

  it('offers languages on the web only', async () => {
    const { fixture } = await show({});
    const toolbar = fixture.componentInstance;
    TestBed.inject(AppContext).store = { languages: ['en', 'ja'] } as never;
    const platform = TestBed.inject(PlatformService);
    platform.menuChannel = 'app';
    expect(toolbar.showLanguage).toBe(true);
    vi.spyOn(platform, 'isNative').mockReturnValue(true);
    expect(toolbar.showLanguage).toBe(false);
  });
});
