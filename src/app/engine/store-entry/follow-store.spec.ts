import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import type { Subject } from 'rxjs';
import { enterStore } from '../../../testing/enter-store';
import { FollowStore } from './follow-store';

const MINUTE = 60_000;
const ORDER = '/order/store/900';

describe('FollowStore', () => {
  let url: string;
  let renew: ReturnType<typeof vi.spyOn>;
  const look = () => document.dispatchEvent(new Event('visibilitychange'));
  const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * MINUTE);
  const arrive = (address: string) => {
    url = address;
    (TestBed.inject(Router).events as Subject<unknown>).next(new NavigationEnd(1, url, url));
  };

  const open = (address: string) => {
    url = address;
    const entered = enterStore([{ price: 5 }]);
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockImplementation(() => url);
    look();
    const store = TestBed.inject(FollowStore);
    renew = vi.spyOn(store, 'renew').mockImplementation(async () => !(store.isOutdated = false));
    return { ...entered, store };
  };
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
  afterEach(() => vi.useRealTimers());

  it.each([
    [4, `${ORDER}/mode/takeaway`, 0],
    [6, `${ORDER}/mode/takeaway`, 1],
    [6, `${ORDER}/cart?back=true`, 1],
    [6, `${ORDER}/checkout?from=ad(1)`, 1],
    [6, `${ORDER}/order/7`, 0],
    [6, '/home/brand/2', 0],
  ])('after %i minutes of sleep over %s renews the menu: %i', (minutes, address, times) => {
    open(address);
    pass(minutes);
    look();
    expect(renew).toHaveBeenCalledTimes(times);
  });

  it('lets a guest choose or pay to the end first', () => {
    const { orderContext } = open(`${ORDER}/mode/takeaway(modal:order/dialog/alacarte)`);
    pass(600);
    look();
    expect(renew).not.toHaveBeenCalled();
    orderContext.isPaying = true;
    arrive(`${ORDER}/checkout`);
    expect(renew).not.toHaveBeenCalled();
    orderContext.isPaying = false;
    arrive(`${ORDER}/mode/takeaway`);
    expect(renew).toHaveBeenCalledOnce();
  });

  it('renews a menu that was in view for an hour on the way on, and one over which the phone has slept at once', () => {
    const { store } = open(`${ORDER}/mode/takeaway`);
    pass(59);
    arrive(`${ORDER}/cart`);
    expect(renew).not.toHaveBeenCalled();
    pass(2);
    arrive(`${ORDER}/checkout`);
    expect(renew).toHaveBeenCalledOnce();
    store.enter(Date.now() - 4 * MINUTE);
    expect(renew).toHaveBeenCalledOnce();
    store.enter(Date.now() - 6 * MINUTE);
    expect(renew).toHaveBeenCalledTimes(2);
  });

  it('says what keeps a cart from the checkout, but not beneath a modal or on the menu', () => {
    const { store, orderManager } = open(`${ORDER}/mode/takeaway`);
    const told: string[] = [];
    store.halted.subscribe((halt) => told.push(halt));
    orderManager.store!.modes = ['takeaway'];
    vi.spyOn(orderManager, 'findOpenLine').mockReturnValue({} as never);
    arrive(`${ORDER}/cart`);
    expect(told).toEqual([]);
    arrive(`${ORDER}/checkout`);
    expect(told).toEqual(['question']);
    orderManager.store!.closed = true;
    for (const page of ['checkout', 'cart', 'cart(modal:order/dialog/alacarte)', 'mode/takeaway'])
      arrive(`${ORDER}/${page}`);
    expect(told).toEqual(['question', 'closed', 'closed']);
  });
});
