import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { startCore } from '../../../testing/core';
import { SettingManager } from '../../core/config/setting-manager';
import { TimeService } from '../../core/config/time.service';
import { AppContext } from '../../core/context/app-context';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { LAZY_CODE } from '../../core/routing/lazy-code-table';
import { OrderFlowManager } from '../../engine/flow/order-flow-manager';
import type { DirectoryState } from '../../model/store/directory-state';
import { ModeSelectorDirectoryComponent } from './mode-selector-directory.component';

const store = { name: 'Marina' };
const takeaway: DirectoryState = { mode: 'takeaway', storeId: 101, store, asap: true };
const delivery: DirectoryState = { ...takeaway, mode: 'delivery', asap: false };
const deliveryAddress = { full: '18 Boulevard' } as never;

/** The rows' texts; of text keys, which stand for themselves here, the last part. */
const texts = (element: Element) =>
  [...element.querySelectorAll('.row > .text')].map(({ textContent }) =>
    textContent.replace(/\S+\./g, '').replace(/\s+/g, ' ').trim(),
  );

describe('ModeSelectorDirectoryComponent', () => {
  const start = (
    mode: string,
    state: DirectoryState | null,
    spot?: string,
    settings = {},
    court?: AppContext['court'],
  ) => {
    startCore({ groupId: 1, brandId: 2 }, [
      { provide: LAZY_CODE, useValue: {} },
      { provide: ActivatedRoute, useValue: { snapshot: { queryParams: {}, params: {} } } },
    ]);
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en', { day: { colon: ': ' } });
    translate.use('en');
    Object.assign(TestBed.inject(SettingManager).merged, settings);
    TestBed.inject(DirectoryContext).state = state;
    TestBed.inject(OrderContext).spot = spot;
    TestBed.inject(AppContext).court = court;
    const flow = TestBed.inject(OrderFlowManager);
    const opened: string[] = [];
    vi.spyOn(flow, 'smartShowModeSelector').mockImplementation(() => void opened.push('modes'));
    vi.spyOn(flow, 'showStoreListSelector').mockImplementation(() => void opened.push('stores'));
    vi.spyOn(flow, 'showAddressSelector').mockImplementation(() => void opened.push('addresses'));
    const fixture = TestBed.createComponent(ModeSelectorDirectoryComponent);
    fixture.componentInstance.openInputDialog.subscribe(() => opened.push('table'));
    fixture.componentRef.setInput('mode', mode);
    fixture.detectChanges();
    return { fixture, element: fixture.nativeElement as HTMLElement, opened };
  };

  interface Case {
    case: string;
    state: DirectoryState | null;
    spot?: string;
    settings?: object;
    court?: AppContext['court'];
    rows: string[];
    opens: string[];
  }
  const dinein = { ...takeaway, mode: 'dinein' };
  const later = { ...takeaway, asap: false, formattedHumanScheduleTime: '12 Mar 2:30 PM' };
  it.each<Case>([
    { case: 'nothing chosen', state: null, rows: ['please-select-address'], opens: ['modes'] },
    {
      case: 'takeaway now, opened with a table in the address',
      state: takeaway,
      spot: '12',
      rows: ['takeaway: now', 'store Marina'],
      opens: ['modes', 'stores'],
    },
    {
      case: 'takeaway later, where the mode is fixed',
      state: later,
      settings: { courtChangeMode: false },
      rows: ['takeaway: 12 Mar 2:30 PM', 'store Marina'],
      opens: [],
    },
    { case: 'no address', state: delivery, rows: ['please-select-address'], opens: ['modes'] },
    {
      case: 'a delivery',
      state: { ...delivery, deliveryAddress, expectedDeliveryTime: 'ASAP' },
      rows: ['delivery: now', '18 Boulevard', 'store Marina'],
      opens: ['modes', 'addresses', 'stores'],
    },
    {
      case: 'a delivery where the mode is fixed',
      state: { ...delivery, deliveryAddress, expectedDeliveryTime: 'ASAP' },
      settings: { courtChangeMode: false },
      rows: ['delivery: now', '18 Boulevard', 'store Marina'],
      opens: ['addresses'],
    },
    {
      case: 'a table',
      state: dinein,
      spot: '12',
      rows: ['dinein: now', 'table-no 12', 'store Marina'],
      opens: ['stores'],
    },
    {
      case: 'a table that is still to be named',
      state: dinein,
      settings: { menu: { userTable: true } },
      rows: ['dinein: now', 'store Marina', 'no-table-no'],
      opens: ['modes', 'stores', 'table'],
    },
    {
      case: "a food court's pre-order",
      state: { ...takeaway, mode: 'preorder' },
      court: { id: 50 } as never,
      rows: ['store Marina'],
      opens: ['stores'],
    },
  ])('tells and changes $case', ({ state, spot, settings, court, rows, opens }) => {
    const { element, opened } = start(state?.mode ?? 'takeaway', state, spot, settings, court);
    expect(texts(element)).toEqual(rows);
    element.querySelectorAll<HTMLElement>('button').forEach((button) => button.click());
    expect(opened).toEqual(opens);
  });

  it('shows the last order time of a table until it has passed, and a table entered later', () => {
    const { fixture, element } = start('byod', { ...takeaway, mode: 'byod' }, 'A1');
    // The clock of the store counts, not that of the device.
    const expire = Date.UTC(2026, 0, 5, 5, 30);
    TestBed.inject(OrderContext).session = { spot: { expire } };
    const now = vi.spyOn(TestBed.inject(TimeService), 'getTime').mockReturnValue(expire - 1);
    TestBed.inject(OrderContext).nameTable('A2');
    fixture.detectChanges();
    expect(texts(element)).toEqual(['byod Marina', 'table-no A2', '13:30']);
    now.mockReturnValue(expire + 1);
    fixture.detectChanges();
    expect(texts(element)).toHaveLength(2);
  });
});
