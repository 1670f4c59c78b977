import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';
import { startCore } from '../../../testing/core';
import { DialogService } from '../dialog/dialog.service';
import { ModalStack } from './modal-stack';
import { RoutingService } from './routing.service';

afterEach(() => vi.restoreAllMocks());

it.each<[string, (routing: RoutingService) => void]>([
  ['/cart', (routing) => routing.navigate('cart')],
  ['/cart', (routing) => routing.openPage('cart')],
  ['/menu(modal:second)', (routing) => routing.navigateModal('second')],
])("a dialog's answer leads to %s, also when the browser is slow to step back (%#)", async (target, goOn) => {
  startCore({});
  const router = TestBed.inject(Router);
  router.resetConfig([
    ...['menu', 'cart'].map((path) => ({ path, children: [] })),
    ...['first', 'second'].map((path) => ({ path, outlet: 'modal', children: [] })),
  ]);
  router.setUpLocationChangeListener();
  await router.navigateByUrl('/menu');
  const location = TestBed.inject(Location);
  const step = location.historyGo.bind(location);
  vi.spyOn(location, 'historyGo').mockImplementation((count) => void setTimeout(() => step(count), 60));

  const dialogs = TestBed.inject(DialogService);
  await new Promise<void>((answered) => {
    dialogs.openAux('first', {}, {}, () => answered(goOn(TestBed.inject(RoutingService))));
    void vi.waitFor(() => expect(router.url).toContain('first')).then(() => dialogs.submitAuxDialog());
  });
  // The router's own step, which would undo the navigation, comes a task later.
  await new Promise((resolve) => setTimeout(resolve));
  await vi.waitFor(() => expect([router.url, router.currentNavigation()]).toEqual([target, null]));
});

it('a dialog answers also when the query of the page below it has changed meanwhile', async () => {
  startCore({});
  const router = TestBed.inject(Router);
  router.resetConfig([
    { path: 'menu', children: [] },
    { path: 'first', outlet: 'modal', children: [] },
  ]);
  router.setUpLocationChangeListener();
  await router.navigateByUrl('/menu?cancel=true');
  const dialogs = TestBed.inject(DialogService);
  const answered = vi.fn();
  dialogs.openAux('first', {}, {}, answered);
  await vi.waitFor(() => expect(router.url).toContain('first'));
  await router.navigate([], {
    queryParams: { cancel: null },
    queryParamsHandling: 'merge',
    replaceUrl: true,
  });
  expect(router.url).toBe('/menu(modal:first)');
  dialogs.submitAuxDialog();
  await vi.waitFor(() => expect(answered).toHaveBeenCalled());
});

describe('what follows a step back', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  function stepBack(auxDepth: number) {
    const arrivals = new Subject<void>();
    const location = {
      getState: () => ({ auxDepth }),
      subscribe: (listener: () => void) => arrivals.subscribe(listener),
      historyGo: () => undefined,
    } as unknown as Location;
    const modals = new ModalStack({} as RoutingService, {} as Router, location, () => undefined);
    const next = vi.fn();
    modals.stepBack(1);
    modals.afterStep(20, next);
    return { arrivals, next };
  }

  it('waits for a slow browser to close the modal', async () => {
    const { arrivals, next } = stepBack(1);
    await vi.advanceTimersByTimeAsync(3000);
    expect(next).not.toHaveBeenCalled();
    arrivals.next();
    await vi.advanceTimersByTimeAsync(10);
    expect(next).toHaveBeenCalledOnce();
  });

  it('waits for it when the phone wakes up', async () => {
    const { arrivals, next } = stepBack(1);
    await vi.runOnlyPendingTimersAsync();
    await vi.advanceTimersByTimeAsync(100);
    expect(next).not.toHaveBeenCalled();
    arrivals.next();
    await vi.advanceTimersByTimeAsync(10);
    expect(next).toHaveBeenCalledOnce();
  });

  it('goes on when there may be no entry to go back to', async () => {
    const { next } = stepBack(0);
    await vi.advanceTimersByTimeAsync(1500);
    expect(next).toHaveBeenCalledOnce();
  });
});
