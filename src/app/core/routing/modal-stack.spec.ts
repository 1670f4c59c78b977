import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { startCore } from '../../../testing/core';
import { DialogService } from '../dialog/dialog.service';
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
