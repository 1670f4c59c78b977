import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { AppContext } from '../../../core/context/app-context';
import { DirectoryContext } from '../../../core/context/directory-context';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import { TimeQuestion } from '../../../engine/flow/time-question';
import { NoServiceComponent } from './no-service.component';

const weekdays = Array(7).fill({ startTime: '11:00', endTime: '21:00', type: 'open' });
const store = { name: 'Marina', openings: { weekdays }, closedMessage: 'Back soon', modes: ['dinein'] };

interface Setting {
  mode?: string;
  /** The guest came from the store's own page. */
  fromStoreHome?: boolean;
  canAdvanceOrder?: boolean;
  store?: object;
  courtId?: number;
  noState?: boolean;
}

describe('NoServiceComponent', () => {
  let opened: string[];

  beforeEach(() => TestBed.configureTestingModule({ imports: [NoServiceComponent] }).compileComponents());

  async function show(errorType: string, inputs: object = {}, setting: Setting = {}) {
    const { mode = 'takeaway', courtId, canAdvanceOrder = false, fromStoreHome = false } = setting;
    const { orderContext } = enterStore([], {}, mode);
    const flow = TestBed.inject(OrderFlowManager);
    const directory = TestBed.inject(DirectoryContext);
    Object.assign(orderContext, { courtId, store: { modes: ['dinein'], ...setting.store } });
    Object.assign(directory, { fromStoreHome, state: setting.noState ? null : { asap: true } });
    vi.spyOn(directory, 'canAdvanceOrder').mockReturnValue({ canAdvanceOrder, totalAdvOrderDays: 0 });
    TestBed.inject(AppContext).store = { ...store, ...setting.store } as never;
    opened = [];
    for (const name of [
      'smartShowModeSelector',
      'showCourtModeStoreSelector',
      'showModeStoreSelector',
      'showModeSelector',
    ] as const)
      vi.spyOn(flow, name).mockImplementation(() => void opened.push(name));
    vi.spyOn(TestBed.inject(TimeQuestion), 'ask').mockImplementation(() => opened.push('time') as never);

    const fixture = TestBed.createComponent(NoServiceComponent);
    const set = async (values: object) => {
      for (const [name, value] of Object.entries(values)) fixture.componentRef.setInput(name, value);
      await fixture.whenStable();
      await vi.dynamicImportSettled();
    };
    await set({ errorType, ...inputs });
    const panel = fixture.nativeElement as HTMLElement;
    const lines = () =>
      [...panel.querySelectorAll('h1, h2, p')]
        .map(({ textContent }) => textContent.replace(/[\w-]+\.(?=\w)/g, '').trim())
        .filter(Boolean);
    return { panel, lines, set };
  }

  it.each<[string, string, Setting, string, string[]]>([
    ['a mode that the store lacks', 'modeNotSupported', {}, 'change-dining-mode', ['showModeSelector']],
    ['no modes at all', 'modeNotSupported', { store: { modes: [] } }, '', []],
    ['a suspended mode when only looking', 'modeSuspended', { mode: 'web' }, '', []],
    ['a closed store', 'closed', {}, 'select-other-store', ['showModeStoreSelector']],
    [
      'a closed store of a court',
      'closed',
      { courtId: 5 },
      'select-other-store',
      ['showCourtModeStoreSelector'],
    ],
    ['a closed store on its own page', 'closed', { fromStoreHome: true }, '', []],
    ['hours that are over', 'openinghours', {}, '', []],
    ['hours with times ahead', 'openinghours', { canAdvanceOrder: true }, 'change-time', ['time']],
    [
      'no choice made yet',
      'openinghours',
      { canAdvanceOrder: true, noState: true },
      'change-time',
      ['smartShowModeSelector'],
    ],
    ['a period without the mode', 'modeUnavailable', {}, 'change-dining-mode', ['smartShowModeSelector']],
    ['a closed table', 'spotClosed', { canAdvanceOrder: true }, '', []],
  ])('offers the way out of %s', async (_, code, setting, label, openings) => {
    const { panel } = await show(code, {}, setting);
    const button = panel.querySelector('button');
    button?.click();
    await vi.dynamicImportSettled();
    expect(button?.textContent.split('.').at(-1) ?? '').toBe(label);
    expect(opened).toEqual(openings);
  });

  it.each([
    ['closed', {}, ['closed-text', 'Back soon']],
    ['courtClosed', {}, ['court-closed-text']],
    ['menu', { param: { additionalMessage: 'Printer on fire' } }, ['preparing-menu', 'Printer on fire']],
    [
      'periodUnavailable',
      { stoppedPeriod: { code: 'B' } },
      ['period-closed-text', 'visit-again', 'breakfast-close'],
    ],
    ['period', {}, ['no-menu']],
    ['ok', {}, []],
    ['somethingNew', {}, []],
  ])('says what "%s" means', async (code, inputs, texts) => {
    const { lines } = await show(code, inputs, { fromStoreHome: true });
    expect(lines()).toEqual(texts);
  });

  it("gives the location's own hours in place of the periods", async () => {
    const location = { full: '1 Quay', hours: 'Until the moon sets' };
    const { lines } = await show('timeSlotUnavailable', {}, { store: { location } });
    expect(lines()).toEqual(['time-slot-unavailable', 'please-try-again-later', 'Until the moon sets']);
  });

  it('opens the selector once for each request of the page', async () => {
    const param = { promptTimeSelection: true };
    const { set } = await show('modeUnavailable', { param });
    await set({ mode: 'dinein', param });
    expect(opened).toHaveLength(1);
    await set({ param: { ...param } });
    expect(opened).toHaveLength(2);
  });
});
