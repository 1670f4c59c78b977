import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { startServices } from '../../../testing/enter-store';
import { makeStore, menuOf } from '../../../testing/make-store';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import type { Json } from '../../model/data';
import { Court } from '../../model/store/court';
import { OrderManager } from '../order/order-manager';
import { OrderTime } from './order-time';

const open = {};
const periods = [{ code: 'D', startTime: '00:00', endTime: '23:59', prestop: 1440 }];
const inBreak = { periods, menu: { periods } };
const shut = { openings: { weekdays: [] } };
const closed = { closed: true };
const onlyNow = { menu: { config: {} } };
const tomorrow = { asap: false, scheduleDate: '2126-01-06', scheduleTime: { startTime: '14:00' } };

describe('the time of an order in a food court', () => {
  it.each<[string, Json, Json, string | null, string | null, string[]]>([
    ['nothing while both are open', open, open, null, null, ['Satay', 'Buns']],
    ['for the dishes of the stall in its break', inBreak, open, null, 'Satay: ', ['Buns']],
    ['for those of the stall that has gone home', open, shut, null, 'Buns: ', ['Satay']],
    ['for those of the stall that staff have closed', closed, open, null, 'Satay: ', ['Buns']],
    ['for another time where none is open', inBreak, closed, null, 'change-time', ['Satay', 'Buns']],
    ['nothing where staff have closed both', closed, closed, null, null, ['Satay', 'Buns']],
    ['nothing of the clock at a table', inBreak, shut, 'A3', null, ['Satay', 'Buns']],
    ['for what staff have closed at a table', inBreak, closed, 'A3', 'Buns: ', ['Satay']],
    ['for the dishes that can only be had now', open, onlyNow, null, 'Buns: ', ['Satay']],
    [
      'for another time where all can only be had now',
      onlyNow,
      onlyNow,
      null,
      'change-time',
      ['Satay', 'Buns'],
    ],
  ])('asks %s', (_case, satay, buns, spot, question, left) => {
    startServices();
    const stores = [satay, buns].map((fields, at) => {
      const name = ['Satay', 'Buns'][at];
      const config = { advanceDineinDays: 5 };
      const menu = menuOf([{ id: 100 + at, name, price: 5 }], {
        config,
        ...(fields['menu'] as Json),
      });
      return makeStore(menu, {
        id: 1 + at,
        name,
        modes: ['dinein'],
        openings: { always: true },
        ...fields,
        menu,
      });
    });
    TestBed.inject(DirectoryContext).state = buns === onlyNow ? { ...tomorrow } : { asap: true };
    TestBed.inject(OrderContext).spot = spot;
    const order = TestBed.inject(OrderManager);
    for (const [at, store] of stores.entries()) {
      order.createSwitchCourtOrder(Object.assign(new Court(), { id: 5, stores }), store, 'dinein');
      order.addSingleItemById(100 + at);
    }
    const asked: string[] = [];
    vi.spyOn(TestBed.inject(DialogService), 'openComponent').mockImplementation((_dialog, data) => {
      const { closures } = data as { closures?: string[] };
      asked.push(closures?.join() ?? 'change-time');
      return { afterClosed: () => of({ action: closures ? 'yes' : 'no' }) } as never;
    });
    const orderTime = TestBed.runInInjectionContext(() => new OrderTime());

    expect(orderTime.isInQuestion()).toBe(question !== null);
    expect(asked).toEqual(question === null ? [] : [expect.stringContaining(question)]);
    expect(
      order.order!.subs!.flatMap(({ orderitems }) => orderitems.map(({ items }) => items[0].name)),
    ).toEqual(left);
    // Nobody is asked the same again.
    if (left.length === 1) expect(orderTime.isInQuestion()).toBe(false);
  });
});
