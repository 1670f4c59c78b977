import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { openPaymentPage } from '../../../../../testing/payment-page';
import { AppContext } from '../../../../core/context/app-context';
import { DialogService } from '../../../../core/dialog/dialog.service';
import { HotelService } from '../../../../engine/choices/hotel.service';

const TEXTS = 'pay.components.pms.pms-charge-to-room';

async function open(action: string) {
  const form = { guestInfoFields: [], checkRoomFields: [{ name: 'room', input: 'text', required: true }] };
  const page = openPaymentPage({ context: { form } });
  const seen = { overlay: true, messages: [] as unknown[] };
  Object.assign(TestBed.inject(DialogService), {
    superloading: (on: boolean) => (seen.overlay = on),
    openComponent: (_: unknown, { message }: { message?: string }) => {
      seen.messages.push(message);
      return { afterClosed: () => of({ action }) };
    },
  });
  await page.choose({ gateway: 'pms', method: 'charge-to-room' });
  expect(page.slot.isValid()).toBe(false);

  TestBed.inject(HotelService).setLocal([{ id: 'H-88' }], '1208');
  TestBed.inject(AppContext).next('newGuestDataConfirmed', { data: 1 });
  expect(page.slot.isValid()).toBe(true);
  const { results } = page.pay();
  return {
    seen,
    results,
    lookup: page.http.expectOne(({ url }) => url.endsWith('/pms/checkroomdetails.json')),
  };
}

describe('a charge to the room', () => {
  it.each([
    ['ok', [{ id: 'H-88' }], ['H-88']],
    ['close', [{ id: 'H-88' }], []],
    ['ok', [], []],
  ])('needs a guest of the room and a confirmation: %s, %j', async (action, data, charged) => {
    const { lookup, results, seen } = await open(action);
    expect(String(lookup.request.body)).toContain('storeId=900&grandTotal=25&room=1208');
    lookup.flush({ data });
    expect([results.map(({ pmsMember }) => pmsMember?.id), seen.overlay]).toEqual([charged, false]);
  });

  it.each<[string, (lookup: TestRequest) => void, string]>([
    ['is out of reach', (lookup) => lookup.error(new ProgressEvent('error')), 'global.network-error'],
    ['knows no such guest', (lookup) => lookup.flush({ data: [] }), `${TEXTS}.charge-not-available`],
  ])('says so when the hotel %s', async (_, answer, message) => {
    const { lookup, results, seen } = await open('close');
    answer(lookup);
    expect([results, seen]).toEqual([[], { overlay: false, messages: [message] }]);
  });
});
