import { HttpTestingController } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { CHANGE_LOCATION } from '../../../payment/framework/base/leave-app';
import InputSeatsDialogComponent from './input-seats-dialog.component';
import InputTableCodeDialogComponent from './input-table-code-dialog.component';
import InputTableDialogComponent from './input-table-dialog.component';

function open<T>(dialog: Type<T>, mode = 'dinein', spot = '12A') {
  const changeLocation = vi.fn<(address: string) => void>();
  TestBed.configureTestingModule({ providers: [{ provide: CHANGE_LOCATION, useValue: changeLocation }] });
  const entered = enterStore([], {}, mode);
  const dialogs = TestBed.inject(DialogService);
  vi.spyOn(dialogs, 'showToast').mockReturnValue();
  const showError = vi.spyOn(dialogs, 'showError').mockReturnValue();
  const close = vi.spyOn(TestBed.inject(RoutingService), 'navigateCloseModal').mockReturnValue();
  const shown = showDialog(dialog, { storeId: 9, spot });
  const requests = () => TestBed.inject(HttpTestingController).match(({ url }) => url.includes('spot.json'));
  const enter = (text: string) => {
    shown.type(shown.all('input')[0], text);
    shown.click(shown.all('[type=submit]')[0]);
  };
  const isRefused = () => {
    shown.fixture.detectChanges();
    return shown.all('mat-error').length > 0;
  };
  return { ...entered, ...shown, changeLocation, showError, close, requests, enter, isRefused };
}

describe('the table number', () => {
  it.each([
    ['12A', ['12A'], '12A'],
    ['7 ', ['7'], '7'],
    ['12a', ['12a', '12A'], '12A'],
    ['9b', ['9b', '9B'], undefined],
    // As many phones write it by themselves.
    ['A12', ['A12', 'a12'], 'a12'],
    // Some stores find these themselves.
    ['bar', ['bar'], 'Bar'],
  ])('"%s" is asked for as %j, and stands for the table %s', (typed, asked, spot) => {
    const { enter, requests, answers, isRefused } = open(InputTableDialogComponent);
    enter(typed);
    const spots = asked.map((name) => {
      const [request] = requests();
      const data = ['12A', 'a12', 7, 'Bar'].filter(
        (table) => String(table) === name || (table === 'Bar' && name === 'bar'),
      );
      request.flush({ data: data.map((table) => ({ name: table })) });
      return new URL(request.request.urlWithParams, location.origin).searchParams.get('spot');
    });
    expect([spots, requests()]).toEqual([asked, []]);
    expect([answers, isRefused()]).toEqual([spot ? [{ spot }] : [], !spot]);
  });

  it('is not taken by an answer that comes after Cancel', () => {
    const { enter, requests, answers, dialog } = open(InputTableDialogComponent);
    enter('12A');
    dialog.onCancel();
    requests()[0].flush({ data: [{ name: '12A' }] });
    expect(answers).toEqual([{ back: true }]);
  });

  it('tells a failed check, and can be sent again', () => {
    const { enter, requests, showError, dialog } = open(InputTableDialogComponent);
    enter('12A');
    requests()[0].error(new ProgressEvent('error'));
    dialog.onSubmit();
    expect(showError).toHaveBeenCalledOnce();
    expect(requests()[0].request.urlWithParams).toContain('spot=12A');
  });
});

describe('the table code', () => {
  afterEach(() => history.replaceState(null, '', '/'));

  it('leads to the first table, whose name and key replace earlier ones and add nothing to the query', () => {
    const { enter, requests, changeLocation } = open(InputTableCodeDialogComponent);
    history.replaceState(null, '', '/?key=old&lang=en&spot=1');
    enter(' 1a2b3c ');
    const [request] = requests();
    expect(request.request.urlWithParams).toMatch(/code=1a2b3c&/);
    request.flush({ data: [{ name: '5&sid=x', session: 'a#c' }, { name: '6' }] });
    expect(changeLocation.mock.calls).toEqual([
      [`${location.origin}/order/store/9/mode/byod?spot=5%26sid%3Dx&key=a%23c&lang=en`],
    ]);
  });

  it('refuses blanks without asking', () => {
    const { enter, requests, isRefused } = open(InputTableCodeDialogComponent);
    enter('   ');
    expect([requests(), isRefused()]).toEqual([[], true]);
  });
});

describe('the seats', () => {
  it('are a whole number from 1 to 20, and need no request for dine-in', () => {
    const { enter, requests, isRefused, orderContext, orderManager, close } = open(InputSeatsDialogComponent);
    for (const typed of ['', '0', '-1', '2.5', '21']) {
      enter(typed);
      expect(isRefused(), typed).toBe(true);
    }
    expect(close).not.toHaveBeenCalled();
    enter('20');
    expect([orderContext.seats, orderManager.order?.seats, requests()]).toEqual([20, 20, []]);
    expect(close).toHaveBeenCalledOnce();
  });

  it('are sent once at a table, and are 0 again when that fails', () => {
    const { enter, requests, orderContext, orderManager, close } = open(InputSeatsDialogComponent, 'byod');
    enter('4');
    enter('4');
    const sent = requests();
    expect(sent.map(({ request }) => String(request.body))).toEqual([
      expect.stringContaining('name=12A&seats=4'),
    ]);
    sent[0].flush('No', { status: 500, statusText: 'Error' });
    expect([orderContext.seats, orderManager.order?.seats]).toEqual([0, 0]);
    expect(close).not.toHaveBeenCalled();
  });

  it('close no other dialog when their answer comes after the guest has left', () => {
    const { enter, requests, fixture, close } = open(InputSeatsDialogComponent, 'byod');
    enter('4');
    fixture.destroy();
    requests()[0].flush({ data: {} });
    expect(close).not.toHaveBeenCalled();
  });
});
