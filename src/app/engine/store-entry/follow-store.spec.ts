import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { type Subject, of, throwError } from 'rxjs';
import { enterStore } from '../../../testing/enter-store';
import { FollowStore } from './follow-store';
import { MenuRenewal } from './menu-renewal';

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

  const unreachable = throwError(() => new Error('no line'));
  it.each([
    ['comes back a moment later', [true], (setLine: (isUp: boolean) => void) => setLine(true)],
    ['is there, but leads nowhere yet', [false, true], () => vi.advanceTimersByTimeAsync(5000), true],
    ['is never told of', [true], () => vi.advanceTimersByTimeAsync(5000)],
    [
      'comes back much later',
      [false, true],
      async (setLine: (isUp: boolean) => void) => {
        await vi.advanceTimersByTimeAsync(60_000);
        setLine(true);
      },
    ],
  ])(
    'says nothing of a failure where a phone wakes up before its line, which %s',
    async (_, answers, pass, isUp = false) => {
      vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'setInterval', 'clearTimeout', 'clearInterval'] });
      const { store } = open(`${ORDER}/mode/takeaway`);
      renew.mockRestore();
      const run = vi.spyOn(TestBed.inject(MenuRenewal), 'run');
      for (const isReached of answers) run.mockReturnValueOnce(isReached ? of(undefined) : unreachable);
      const told: number[] = [];
      store.renewed.subscribe(() => told.push(run.mock.calls.length));
      const line = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isUp);
      vi.setSystemTime(Date.now() + 10 * MINUTE);
      look();
      await vi.advanceTimersByTimeAsync(1000);
      expect(told).toEqual([]);
      await pass((isUp) => {
        line.mockReturnValue(isUp);
        dispatchEvent(new Event('online'));
      });
      await vi.advanceTimersByTimeAsync(10_000);
      expect(told).toEqual([answers.length]);
    },
  );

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
