import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, type Params } from '@angular/router';
import { settle } from '../../../testing/core';
import { startServices } from '../../../testing/enter-store';
import { DirectoryContext } from '../../core/context/directory-context';
import { CustomRouteReuseStrategy } from '../../core/routing/custom-route-reuse-strategy';
import { DirectoryService } from '../../directory/directory.service';
import { OrderContextManager } from '../../engine/store-entry/order-context-manager';
import type { Json } from '../../model/data';
import { DirectoryPageComponent } from './directory-page.component';

const preselected = { locatorPreSelectedMode: 'takeaway' };

function start(settings: Json = {}): void {
  startServices({
    brand: { modes: ['delivery', 'pickup', 'takeaway', 'dinein'] },
    config: { data: settings },
  });
}

function open(queryParams: Params = {}): DirectoryPageComponent {
  Object.assign(TestBed.inject(ActivatedRoute).snapshot, { queryParams });
  const page = TestBed.createComponent(DirectoryPageComponent).componentInstance;
  page.ngOnInit();
  return page;
}

it.each<[string, Json, Params, string | null, string]>([
  ["the brand's first mode", {}, {}, null, 'delivery'],
  ['the preselected mode', preselected, {}, null, 'takeaway'],
  [
    'the first mode, where the preselected one is not offered',
    { locatorPreSelectedMode: 'web' },
    {},
    null,
    'delivery',
  ],
  ['the mode of the address', preselected, { mode: 'dinein' }, null, 'dinein'],
  ['the mode of the order that is moved', preselected, { action: 'changeLoc' }, 'dinein', 'dinein'],
  ['the first mode, for an order in one without a tab', {}, { action: 'changeLoc' }, 'pickup', 'delivery'],
  ['takeaway, for catering', {}, { mode: 'dinein' }, 'catering', 'takeaway'],
])('opens on %s', (_case, settings, query, mode, tab) => {
  start(settings);
  const directory = TestBed.inject(DirectoryContext);
  directory.state = { mode };
  vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue('/order/store/700/mode/catering(modal:crm)');
  if (mode) TestBed.inject(OrderContextManager).setAllConfirmed();
  const page = open(query);
  expect([page.selectedMode(), directory.tempState.mode]).toEqual([tab, tab]);
  expect(page.modes).toEqual(
    mode === 'catering' ? ['takeaway', 'delivery'] : ['delivery', 'takeaway', 'dinein'],
  );
});

it('knows after a reload for when the dishes in the cart are', async () => {
  start();
  const directory = TestBed.inject(DirectoryContext);
  const noon = { asap: false, scheduleDate: '2999-01-01', scheduleTime: { startTime: '12:00' } };
  directory.state = { mode: 'takeaway', storeId: 5, ...noon };
  await settle();
  TestBed.resetTestingModule();
  start();
  open();
  await vi.waitFor(() => expect(TestBed.inject(DirectoryContext).state).toMatchObject(noon));
});

it.each([
  [false, 1],
  [true, 0],
])('asks a guest without addresses for one, but after going back (%s) only on a tap', (backward, times) => {
  start();
  TestBed.inject(CustomRouteReuseStrategy).backward = backward;
  const ask = vi.spyOn(TestBed.inject(DirectoryService), 'navigateToAddAddressPage').mockReturnValue();
  const page = open();
  page.updateTotalSavedAddress(0);
  expect(ask).toHaveBeenCalledTimes(times);
  page.modeChanged('delivery');
  expect(ask).toHaveBeenCalledTimes(times + 1);
});
