import { Component, ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { of } from 'rxjs';
import { type Core, settle, startCore } from '../../../../testing/core';
import { menuOf } from '../../../../testing/make-store';
import { DirectoryContext } from '../../../core/context/directory-context';
import { OrderContext } from '../../../core/context/order-context';
import { LAZY_CODE } from '../../../core/routing/lazy-code-table';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { FavoriteItemService } from '../../../engine/choices/favorite-item.service';
import { PriceManager } from '../../../engine/menu/price-manager';
import { OrderManager } from '../../../engine/order/order-manager';
import { Category } from '../../../model/items/category';
import { Item } from '../../../model/items/item';
import { pageGlobal } from '../../../model/page-global';
import { MenuState } from './menu-state';
import { OrderPageComponent } from './order-page.component';

/** The page without its widgets. */
@Component({ template: '', providers: [MenuState] })
class Page extends OrderPageComponent {}

const allDay = { code: 'D', startTime: '00:00', endTime: '23:59', start: 0, end: 86_340_000 };

describe('OrderPageComponent', () => {
  let core: Core;
  let harness: RouterTestingHarness;
  let page: Page;
  let state: MenuState;

  const open = async (address: string) => {
    core = startCore({ groupId: 1, brandId: 2, brand: { id: 2 }, languages: ['en'] }, [
      { provide: LAZY_CODE, useValue: {} },
    ]);
    TestBed.inject(Router).resetConfig([
      { path: 'order/store/:storeId/mode/:mode', component: Page, data: { preloader: true } },
      { path: '**', component: class {} },
    ]);
    harness = await RouterTestingHarness.create();
    await go(address);
    page = harness.routeDebugElement!.componentInstance as Page;
    state = harness.routeDebugElement!.injector.get(MenuState);
  };
  const go = async (address: string) => {
    history.replaceState(null, '', address);
    await harness.navigateByUrl(address);
    await settle(20);
  };
  const find = (part: string) => core.http.match(({ url }) => url.includes(part));
  const answerMenu = (id: number, fields: object = {}) => {
    const menu = menuOf([{ price: 3 }, { price: 4, periods: ['X'] }], { periods: [allDay] });
    const store = { id, name: `Store ${id}`, modes: ['takeaway', 'dinein', 'byod'], ...fields };
    const [request] = find(`/menu/store/${id}.json`);
    if (!request.cancelled) request.flush({ data: { ...store, menu } });
    return request;
  };
  const answerSession = (session: object = {}) =>
    find('session.json').forEach((request) => request.cancelled || request.flush({ data: session }));

  it('shows only the store of its latest address, whatever answers late', async () => {
    await open('/order/store/101/mode/takeaway');
    await go('/order/store/102/mode/takeaway');
    answerMenu(102);
    answerSession();
    await settle(20);
    expect([state.loadingMenu, state.noServiceCode]).toEqual([false, 'ok']);
    expect(answerMenu(101).cancelled).toBe(true);
    expect(TestBed.inject(OrderContext).store?.id).toBe(102);
    expect(TestBed.inject(OrderManager).order?.storeId).toBe(102);
  });

  it('keeps the cart when the menu is loaded again', async () => {
    await open('/order/store/101/mode/takeaway');
    answerMenu(101);
    answerSession();
    await settle(20);
    const orders = TestBed.inject(OrderManager);
    orders.addSingleItemById(100);
    await settle(20);
    page.reloadClicked();
    await settle(20);
    expect(state.loadingMenu).toBe(false);
    expect(orders.getCount()).toBe(1);
  });

  it('counts in the bag what a reload brings back, and so nothing that a discount has added', async () => {
    await open('/order/store/101/mode/takeaway');
    answerMenu(101);
    answerSession();
    await settle(20);
    const orders = TestBed.inject(OrderManager);
    const { c, ig, i } = orders.reverseLookupItem(100)!;
    orders.addSingleItem(c, ig, i);
    orders.addSingleItem(
      Object.assign(c.clone(Category), { type: 'unlockItem' }),
      ig,
      i,
      undefined,
      false,
      5,
    );
    expect(orders.getCount()).toBe(2);
    await vi.waitFor(() => expect(TestBed.inject(DirectoryContext).totalCart).toBe(1));
  });

  it('brings the cart back at the prices of the time that is left to choose', async () => {
    await open('/order/store/101/mode/takeaway');
    answerMenu(101);
    answerSession();
    await settle(20);
    const orders = TestBed.inject(OrderManager);
    orders.addSingleItemById(100);
    orders.store!.menu!.imap![100].price2 = 5;
    await settle(20);
    vi.spyOn(TestBed.inject(PriceManager), 'pickPriceRule')
      .mockReturnValue({ priceRule: null, level: 2 })
      .mockReturnValueOnce({ priceRule: null, level: 1 });
    page.reloadClicked();
    await settle(20);
    expect(orders.order).toMatchObject({ total: 5, orderitems: [{ quantity: 1 }] });
  });

  it.each([
    ['spotClosed', 'spot=A1', { spot: { status: 'closed' } }],
    ['sessionExpired', 'spot=A1', { spot: { expire: 1 } }],
    ['ok', 'spot=A1', { spot: { status: 'open' } }],
    ['urlInvalid', '', {}],
  ])('at a table says "%s" for "%s" and %j', async (code, query, session) => {
    await open(`/order/store/101/mode/byod?${query}`);
    answerMenu(101);
    answerSession(session);
    // Some of it is checked behind the first items.
    await vi.waitFor(() =>
      expect([state.noServiceCode, state.noService, state.loadingMenu]).toEqual([code, code !== 'ok', false]),
    );
  });

  it('leaves no way back to a store of which the backend says that it has gone, unless it is there again at the next try', async () => {
    await open('/order/store/101/mode/takeaway');
    const directory = TestBed.inject(DirectoryContext);
    for (const [body, left] of <[object | string, string | undefined][]>[
      ['<html>No backend here</html>', '101'],
      [{ message: 'no Route matched' }, '101'],
      [{ errorCode: 'UNKNOWN_STORE', message: 'This store does not exist.' }, undefined],
    ]) {
      find('/menu/store/101.json')[0].flush(body, { status: 404, statusText: 'Not Found' });
      expect(directory.state?.storeId).toBe(left);
      page.reloadClicked();
      await settle(20);
    }
    answerMenu(101);
    answerSession();
    await settle(20);
    expect([state.noServiceCode, directory.state?.storeId]).toEqual(['ok', '101']);
  });

  it.each([
    ['the text of the backend', 'Kitchen on fire', 'Kitchen on fire'],
    ['the message of its record', { message: 'Closed for ever' }, 'Closed for ever'],
    ['its own text', null, 'byod.components.no-service.restaurant-not-have-menu'],
  ])('after a failure shows %s, and can load again', async (_name, body, message) => {
    await open('/order/store/101/mode/takeaway');
    find('/menu/store/101.json')[0].flush(body, { status: 500, statusText: 'Error' });
    expect([state.noServiceCode, state.noServiceParam]).toEqual(['menu', { additionalMessage: message }]);
    page.reloadClicked();
    await settle(20);
    answerMenu(101);
    answerSession();
    await settle(20);
    expect([state.noServiceCode, state.loadFailed]).toEqual(['ok', false]);
  });

  it.each([
    [{ advanceTakeawayDays: 3 }, ['directory/time-selection']],
    [{}, []],
  ])('with %j asks for the time of a store that was just chosen: %j', async (data, asked) => {
    const dialogs = vi.spyOn(DialogService.prototype, 'openAux').mockReturnValue(undefined);
    await open('/order/store/101/mode/takeaway?brandId=2&selectTime=true');
    pageGlobal().context!.config = { data };
    answerMenu(101);
    answerSession();
    await vi.waitFor(() =>
      expect(TestBed.inject(Router).url).toBe('/order/store/101/mode/takeaway?brandId=2'),
    );
    await settle();
    expect(dialogs.mock.calls.map(([path]) => path)).toEqual(asked);
    dialogs.mockRestore();
  });

  it('takes what only members may see back after a logout', async () => {
    await open('/order/store/101/mode/takeaway');
    answerMenu(101);
    answerSession({ sessionId: 's', member: { id: 7, method: 'phone' } });
    await settle(20);
    const favorites = find('bookmark.json');
    expect(favorites).toHaveLength(1);
    favorites[0].flush({ data: [{ contentId: 100 }] });
    const recalculate = vi.spyOn(page.orderContextManager, 'recalculateAavailableCategories');
    TestBed.inject(MemberContext).logout();
    expect(recalculate).toHaveBeenCalled();
    expect(TestBed.inject(FavoriteItemService).favoriteItems).toEqual([]);
  });

  it('answers each tap that came before its code, also after one that the points do not suffice for', async () => {
    await open('/order/store/101/mode/takeaway');
    answerMenu(101);
    answerSession();
    await settle(20);
    const told = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    const { c: category, ig: itemgroup, i: item } = page.orderManager.reverseLookupItem(100)!;
    const dear = Object.assign(item.clone(Item), { points: 50 });
    const opened: unknown[] = [];
    vi.spyOn(DialogService.prototype, 'openAux').mockImplementation((path) => void opened.push(path));
    page.itemSelected({ category, itemgroup, item: dear });
    page.itemSelected({ category, itemgroup, item });
    await vi.waitFor(() => expect(opened).toEqual(['order/dialog/alacarte']));
    expect(told).toHaveBeenCalledWith(expect.objectContaining({ name: 'points-not-enough' }));
    vi.restoreAllMocks();
  });

  const ownSentence = 'byod.pages.order-page.tips-about-redirect-payment-cancel-url';
  it.each([
    ['error=50% off&cancel=1', 5, '50% off'],
    ['error=No%2520money', 5, 'No money'],
    ['error=Call 9000 0000', 61, ownSentence],
    ['cancel=1', 5, ownSentence],
    ['msgHash=abc', 5, ownSentence],
  ])('tells of a payment that came back with "%s" after %i minutes', async (query, minutes, message) => {
    localStorage.setItem('leftToPay', String(Date.now() - minutes * 60_000));
    const alert = vi.spyOn(DialogService.prototype, 'showAlert').mockReturnValue(undefined);
    await open(`/order/store/101/mode/takeaway?${query.replace('% ', '%25 ')}`);
    await vi.waitFor(() => expect(alert.mock.calls.map(([, text]) => text)).toEqual([message]));
    alert.mockRestore();
  });

  it('asks for each confirmation of a category once, and stops at a no', async () => {
    await open('/order/store/101/mode/takeaway');
    page.context.brand!.verificationGroups = [
      { id: 1, message: 'Are you 18?' },
      { id: 2, message: 'Really?' },
    ];
    const answers = ['confirm', 'confirm', 'cancel', 'confirm'] as const;
    const asked: string[] = [];
    vi.spyOn(page.dialogService, 'showConfirm').mockImplementation((_title, message) =>
      of(answers[asked.push(message) - 1]),
    );
    const cat = { id: 1, warning: 'Strong', verificationGroupIds: [1, 2] } as never;
    page.catMode = true;
    page.viewWarning({ cat });
    await settle();
    expect([asked, page.orderContext.verified, page.catMode]).toEqual([
      ['Strong', 'Are you 18?', 'Really?'],
      [1],
      true,
    ]);
    page.viewWarning({ cat });
    await settle();
    expect([asked.slice(3), page.orderContext.verified, page.catMode]).toEqual([['Really?'], [1, 2], false]);
  });
});
