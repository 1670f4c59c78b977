import { TestBed } from '@angular/core/testing';
import { Subject, tap as onEach } from 'rxjs';
import { type PageSurroundings, openTrackingPage } from '../../../../testing/tracking-page';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import { noteLeave } from '../../../core/storage/endings';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { Data } from '../../../model/data';
import { Member } from '../../../model/member/member';
import { MINUTE } from '../../../model/time-texts';
import OrderHistoryPageComponent from './order-history-page.component';

const TABLE = '/brand/2/order-history?mode=byod&spot=A1&key=k';
const at = (store: object) => ({ storeId: 602, store: { id: 602, menu: { settings: {} }, ...store } });
const open = (address: string, around?: PageSurroundings) =>
  openTrackingPage(OrderHistoryPageComponent, address, around);
const signIn = (id: string) =>
  TestBed.inject(MemberContextManager).setMemberData(
    Data.toData(Member, { id, guest: false, sessionId: id }),
  );

describe('the order history', () => {
  const today = new Date();
  const aWeekAgo = new Date(today.getFullYear(), today.getMonth(), today.getDate() - 7).getTime();
  const table = { session: 'k', storeId: '602', spot: 'A1' };
  const court = { stores: [{ modes: ['takeaway', 'dinein'] }, { modes: ['dinein', 'delivery'] }] };

  it.each<[string, PageSurroundings, string, object]>([
    [
      '/brand/2/order-history',
      { settings: { orderHistoryInDays: 7, orderHistoryInLimits: 5 } },
      'history',
      { brandId: '2', since: `${aWeekAgo}`, limit: '5' },
    ],
    [
      '/court/50/order-history',
      { context: { court } },
      'history',
      { courtId: '50', type: 'takeaway,dinein,delivery' },
    ],
    [TABLE, { context: at({}) }, 'order', { ...table, type: 'byod' }],
    [
      TABLE,
      { context: at({ modes: ['checkout'] }) },
      'history',
      { ...table, type: 'checkout', status: 'completed' },
    ],
  ])('at %s with %j asks for %s.json', async (address, around, endpoint, query) => {
    const { sent } = await open(address, around);
    const { searchParams } = new URL(sent(`/menu/${endpoint}.json`)[0].request.urlWithParams, location.href);
    expect(Object.fromEntries(searchParams)).toMatchObject(query);
  });

  it("asks for the bill of the table's own store after a look at another one", async () => {
    const around = { context: { storeId: 407, store: { id: 407, menu: { settings: {} } } } };
    const { sent } = await open(`${TABLE}&storeId=602`, around);
    sent('/menu/store/602.json')[0].flush({ data: { id: 602, modes: ['checkout'] } });
    sent('/menu/session.json')[0].flush({ data: {} });
    expect(sent('/menu/history.json')[0].request.urlWithParams).toMatch(/storeId=602.*type=checkout/);
  });

  it("loads once for a member who signs in at a table, although the table's session tells of the member again", async () => {
    const sessions: Subject<unknown>[] = [];
    const getMenuWithSession = () =>
      sessions[sessions.push(new Subject()) - 1].pipe(onEach(() => signIn('m1')));
    const prepare = () => void Object.assign(TestBed.inject(OrderContextManager), { getMenuWithSession });
    const { sent, page, text } = await open(TABLE, { context: at({ features: ['checkout'] }), prepare });
    signIn('m1');
    sent('/menu/history.json')[1].flush({ data: [] });
    sessions[1].next([{}, { order: { id: 7, orderNo: 'A7' }, payable: false }]);
    sessions[1].complete();
    expect(sessions).toHaveLength(2);
    expect(text()).toContain('#A7');
    expect(page.isPayable).toBe(false);
  });

  it('shows what friends have added to the bill while the phone was away', async () => {
    const sessions: Subject<unknown>[] = [];
    const getMenuWithSession = () => sessions[sessions.push(new Subject()) - 1];
    const prepare = () => void Object.assign(TestBed.inject(OrderContextManager), { getMenuWithSession });
    const { sent, text } = await open(TABLE, { context: at({ features: ['checkout'] }), prepare });
    const answer = (grandTotal: number) => {
      sent('/menu/history.json')[0].flush({ data: [] });
      sessions.at(-1)?.next([{}, { order: { id: 7, grandTotal }, payable: true }]);
      sessions.at(-1)?.complete();
    };
    answer(17.5);
    document.dispatchEvent(new Event('visibilitychange'));
    expect(text()).toContain('Total$ 17.5');
    answer(26.4);
    expect(text()).toContain('Total$ 26.4');
  });

  describe('as time passes', () => {
    beforeEach(() => vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] }));
    afterEach(() => vi.useRealTimers());

    it('asks for the orders of today until they are over, and once more when the phone wakes up', async () => {
      const [now, week] = [Date.now(), 7 * 24 * 60 * MINUTE];
      const order = (id: number, fields: object) => ({
        ...{ id, status: 'received', create: now - week, statusUrl: 'live' },
        ...fields,
      });
      const data = [
        order(1, { create: now - MINUTE }),
        order(2, { pickup: now + 60 * MINUTE }),
        order(3, { create: now, status: 'completed' }),
        order(4, {}),
        order(5, { schedule: now + week }),
      ];
      const { sent } = await open('/brand/2/order-history');
      sent('/menu/history.json')[0].flush({ data });
      const asked = () =>
        sent('/menu/order/').map((request) => {
          const id = Number(/\d+(?=\.json)/.exec(request.request.url));
          request.flush({ data: { ...data[id - 1], status: id === 2 ? 'refunded' : 'received' } });
          return id;
        });
      const next = () => vi.advanceTimersByTime(10_000);
      next();
      expect(asked()).toEqual([1, 2]);
      next();
      expect(asked()).toEqual([1]);
      document.dispatchEvent(new Event('visibilitychange'));
      expect(asked()).toEqual([1, 2, 3]);
      next();
      expect(asked()).toEqual([1, 3]);
    });

    it.each([0, -60, 60])(
      "says nothing of who has ordered without a login before a log-out, with a phone's clock %i minutes ahead",
      async (ahead) => {
        const onBackend = () => Date.now() - ahead * MINUTE;
        const order = (id: number, username: string, fields = {}) => ({
          ...{ id, username, create: onBackend(), type: 'takeaway', statusUrl: 'live' },
          ...{ orderitems: [{ quantity: 1, note: `for ${username}` }], ...fields },
        });
        const before = [order(1, 'Ana'), order(2, 'Mei', { member: { name: 'Mei' } })];
        vi.advanceTimersByTime(MINUTE);
        noteLeave(Date.now());
        vi.advanceTimersByTime(MINUTE);
        const data = structuredClone([...before, order(3, 'Ben')]);
        const { sent, page, text } = await open('/brand/2/order-history');
        const headers = { Date: new Date(onBackend()).toUTCString() };
        sent('/menu/history.json')[0].flush({ data }, { headers });
        expect(text()).not.toContain('Ana');
        const shown = () => page.orders.map(({ username, orderitems }) => [username, orderitems?.[0].note]);
        const known = [
          [undefined, undefined],
          ['Mei', 'for Mei'],
          ['Ben', 'for Ben'],
        ];
        expect(shown()).toEqual(known);

        // The backend tells the device's guest all of it again.
        vi.advanceTimersByTime(10_000);
        sent('/menu/order/1.json')[0].flush({ data: { ...before[0], status: 'ready' } });
        expect(page.orders[0].status).toBe('ready');
        expect(shown()).toEqual(known);
      },
    );
  });

  it("shows the orders where a store's menu can't be had", async () => {
    const { sent, text } = await open('/brand/2/order-history?storeId=602');
    sent('/menu/store/')[0].flush('', { status: 404, statusText: 'Gone' });
    sent('/menu/history.json')[0].flush({ data: [{ id: 7, orderNo: 'A7' }] });
    expect(text()).toContain('#A7');
  });

  it("takes a member's orders away when the member signs out", async () => {
    const { sent, text } = await open('/brand/2/order-history', { prepare: () => signIn('m1') });
    sent('/menu/history.json')[0].flush({ data: [{ id: 7, orderNo: 'A7' }] });
    expect(text()).toContain('#A7');
    TestBed.inject(MemberContextManager).setMemberData(null);
    expect(text()).not.toContain('#A7');
    sent('/menu/history.json')[0].flush({ data: [] });
    expect(text()).toContain('You have not placed any order yet');
  });
});
