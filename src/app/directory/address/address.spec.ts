/*
 * Checks how addresses are read, chosen for delivery, kept with their member and completed in the
 * form. `start` enters a store and returns the services, with the hand-over and the dialogs
 * replaced by spies. Requests stay open until a test answers them by hand, so each test decides
 * the order of answers, and a logout or a second choice can fall between a request and its reply.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { EMPTY, firstValueFrom } from 'rxjs';
import { settle } from '../../../testing/core';
import { enterStore } from '../../../testing/enter-store';
import { DirectoryContext } from '../../core/context/directory-context';
import { Places } from '../../core/context/places';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { noteLeave } from '../../core/storage/endings';
import { StorageService } from '../../core/storage/storage.service';
import type { Json } from '../../model/data';
import type { Member } from '../../model/member/member';
import type { Address } from '../../model/member/member-records';
import type { DirectoryState } from '../../model/store/directory-state';
import { DirectoryService } from '../directory.service';
import { type AddressAnswer, AddressFormComponent } from './address-form.component';
import { DeliveryChoice } from './delivery-choice';
import { SavedAddresses } from './saved-addresses';

/**
 * The form tests open at the same street and coordinates, so floor 3 there means this address.
 */
const home = {
  id: 1,
  street: '8 Bay Road',
  floor: '3',
  latitude: 1.5,
  longitude: 103.5,
} as unknown as Address;
/**
 * An id is enough here to tell it from `home`.
 */
const office = { id: 2 } as Address;

/**
 * Context is spread last, so a `config` in it would replace the one that holds the settings.
 */
function start(settings: Json = {}, context: Json = {}) {
  const entered = enterStore([{ price: 5 }], {}, 'takeaway', { config: { data: settings }, ...context });
  const http = TestBed.inject(HttpTestingController);
  const dialogs = TestBed.inject(DialogService);
  // match also takes the requests it finds off the list of open ones, so a second call returns
  // only those made since.
  const requests = (path: string) => http.match(({ url }) => url.includes(path));
  return {
    ...entered,
    requests,
    directory: TestBed.inject(DirectoryContext),
    choice: TestBed.runInInjectionContext(() => new DeliveryChoice()),
    handOver: vi
      .spyOn(TestBed.inject(DirectoryService), 'confirmAndNavigateToStartOrder')
      .mockResolvedValue(true),
    opened: vi.spyOn(dialogs, 'openComponent').mockReturnValue(undefined as never),
    told: vi.spyOn(dialogs, 'showError').mockReturnValue(),
    // Answers the first open request for the path; any others that matched are taken off the list
    // with it and stay unanswered. Without an open request it fails, so a test also proves that
    // the call was made. The request is returned for a look at its address or body.
    async answer(path: string, data: unknown) {
      const [request] = requests(path);
      request.flush({ data });
      await settle();
      return request.request;
    },
  };
}

/**
 * The session id follows from the member's id, so different members have different sessions.
 */
const signIn = (id: string) =>
  TestBed.inject(MemberContext).setMember({ id, sessionId: `s-${id}` } as unknown as Member);
/**
 * Each store is open and has one courier unless the test says otherwise, since its own fields are
 * spread last.
 */
const offers = (...stores: Json[]) =>
  stores.map((store) => ({ store: { openings: { always: true }, ...store }, couriers: [{}] }));

// The reply has no `full`; the street "8 Bay Road" and the floor "3" have to become "8 Bay Road,
// #3".
it('writes the line of a saved address that came without one', async () => {
  const { answer } = start();
  const saved = firstValueFrom(TestBed.inject(DirectoryService).getSavedAddress());
  await answer('address.json', [home]);
  expect(await saved).toMatchObject([{ full: '8 Bay Road, #3' }]);
});

describe('choosing an address', () => {
  // Each row holds the settings, the context, the limit expected in the request and the ids in
  // their expected order. A quantity of 1 asks for one store and lists store 3 alone; inside a
  // court the same limit is sent, yet all four are listed. With the selection switched off, no
  // limit is sent.
  it.each([
    [{}, {}, null, [3, 4, 1, 2]],
    [{ showDeliveryStoresQty: 1 }, {}, '1', [3]],
    [{ showDeliveryStoresQty: 1 }, { courtId: 5, court: { id: 5 } }, '1', [3, 4, 1, 2]],
    [{ showDeliveryStoresQty: 1, enableDeliveryStoreSelection: false }, {}, null, [3, 4, 1, 2]],
    [{ deliveryStoreSelectionLimit: 9, enableDeliveryStoreSelection: true }, {}, '9', [3, 4, 1, 2]],
  ])('with %o in %o asks for %s stores and lists %o', async (settings, context, limit, ids) => {
    const { choice, answer } = start(settings, context);
    // Not awaited, as the choice cannot finish before the test has answered its request.
    void choice.choose(home);
    // The closed store 1 and the suspended store 2 come first in the reply, so the order 3, 4, 1,
    // 2 shows that they are moved behind the open ones.
    const stores = offers({ id: 1, closed: true }, { id: 2, suspended: ['byod'] }, { id: 3 }, { id: 4 });
    const request = await answer('availability', stores);
    // The base serves only to parse a relative address; a limit that was not sent reads as null.
    expect(new URL(request.urlWithParams, 'http://shop').searchParams.get('limit')).toBe(limit);
    expect(choice.availableStores()?.map(({ id }) => id)).toEqual(ids);
  });

  it('drops the answer for an address that was chosen before', async () => {
    const { choice, requests, directory } = start();
    void choice.choose(home);
    void choice.choose(office);
    const [first, second] = requests('availability');
    // The replies come in reverse: the one for `home` arrives last and must not replace the stores
    // for `office`.
    second.flush({ data: offers({ id: 2 }) });
    first.flush({ data: offers({ id: 1 }) });
    await settle();
    expect(choice.availableStores()).toMatchObject([{ id: 2 }]);
    // toBe asks for the very object that was passed in, not for an equal one.
    expect(directory.tempState.deliveryAddress).toBe(office);
  });

  it.each([true, false])('tells of a failed request and ends the wait (fixed store: %s)', async (isFixed) => {
    const { choice, requests, orderContext, told, handOver } = start();
    orderContext.fixedStoreId = isFixed;
    void choice.choose(home);
    requests('availability')[0].error(new ProgressEvent('error'));
    await settle();
    // One message, no hand-over, and no wait left open.
    expect([told.mock.calls.length, handOver.mock.calls.length, choice.fetching()]).toEqual([1, 0, false]);
  });

  const noon = { scheduleDate: '2030-01-01', scheduleTime: { startTime: '12:00' } };
  const now = { asap: true };
  const later = { asap: false };
  // Each row holds whether the guest has chosen a time, the wish in the temporary state, the
  // confirmed state, the next step and the asap expected afterwards. In the last two rows no time
  // was chosen, so asap false in the wish does not count: with nothing confirmed it turns true,
  // while a confirmed order for noon keeps it false and asks for a time.
  it.each<[string, boolean, DirectoryState, DirectoryState | null, 'menu' | 'time', boolean]>([
    ['for now', true, now, noon, 'menu', true],
    ['for later', true, later, null, 'time', false],
    ['for a time that was chosen before', true, { ...later, ...noon }, null, 'menu', false],
    ['without a word on the time', false, later, null, 'menu', true],
    ['without a word, after an order for later', false, later, noon, 'time', false],
  ])('at a fixed store %s goes on as wished', async (_, isTimeChosen, wish, confirmed, next, asap) => {
    const { answer, orderContext, opened, handOver, directory, store } = start();
    // The spy from start returns undefined, which has no afterClosed. EMPTY completes without a
    // value, like a dialog that was closed without an answer.
    opened.mockReturnValue({ afterClosed: () => EMPTY } as never);
    // The choice from start was made without this argument, so the test makes its own.
    const choice = TestBed.runInInjectionContext(() => new DeliveryChoice(isTimeChosen));
    orderContext.fixedStoreId = true;
    Object.assign(directory.tempState, wish);
    directory.state = confirmed;
    void choice.choose(home);
    await answer('availability', offers({ id: store.id }));
    // "time" means that one dialog was opened and nothing handed over; "menu" means the reverse.
    expect([opened.mock.calls.length, handOver.mock.calls.length]).toEqual(next === 'time' ? [1, 0] : [0, 1]);
    expect(directory.tempState).toMatchObject({ mode: 'delivery', storeId: store.id, asap });
  });

  it('at a fixed store begins anew with a guest who keeps the cart and stays', async () => {
    const { choice, answer, orderContext, handOver, store } = start();
    orderContext.fixedStoreId = true;
    // The hand-over reports that it did not go through, after which the address is cleared and can
    // be chosen again.
    handOver.mockResolvedValue(false);
    void choice.choose(home);
    await answer('availability', offers({ id: store.id }));
    expect([choice.selectedAddress(), choice.fetching()]).toEqual([null, false]);
  });

  it('names the store of the menu for a catering order that was to be picked up elsewhere', () => {
    const { choice, directory, orderContext } = start();
    orderContext.store!.name = 'Bayfront';
    vi.spyOn(directory, 'isCatering').mockReturnValue(true);
    directory.tempState = { storeId: 704, store: { name: 'Tampines' } };
    // No request is answered, so the expected state must already be there when choose first waits.
    void choice.choose(home);
    // The id 704 and the name of the pick-up store both have to go; the name now comes from the
    // store in the order context.
    expect(directory.tempState).toMatchObject({ storeId: null, store: { name: 'Bayfront' } });
  });
});

describe('saved addresses', () => {
  it('leave with their member, also the confirmed one and those that come late', async () => {
    const { directory, answer } = start();
    const saved = TestBed.inject(SavedAddresses);
    signIn('a');
    void saved.load(true);
    await answer('address.json', [home]);
    directory.state = { mode: 'delivery', deliveryAddress: home };
    expect(directory.savedAddresses).toEqual([home]);

    // This request leaves while member a is signed in and is answered after the logout, so its
    // list must be thrown away.
    void saved.load(false);
    TestBed.inject(MemberContext).logout();
    await answer('address.json', [home]);
    expect([saved.list(), directory.savedAddresses, directory.state.deliveryAddress]).toEqual([
      null,
      [],
      null,
    ]);

    // The dropped reply must not keep the next member's list from loading.
    signIn('b');
    void saved.load(true);
    await answer('address.json', [office]);
    expect(saved.list()).toEqual([office]);
  });

  it('leave the device too, also from a food court that this run has not opened', async () => {
    start();
    const storage = TestBed.inject(StorageService);
    // The court in this key is not opened in the test, so its record exists in storage alone and
    // the logout has to find it there.
    const key = 'type=directory&groupId=1&courtId=53';
    signIn('a');
    await storage.setStorage(key, { mode: 'delivery', storeId: 706, deliveryAddress: home });

    TestBed.inject(MemberContext).logout();
    // The logout is not awaited and storage answers later, so the check is repeated until it
    // holds. Only the address goes; mode and store stay.
    await vi.waitFor(async () =>
      expect(await storage.getStorage(key)).toEqual({
        mode: 'delivery',
        storeId: 706,
        deliveryAddress: null,
      }),
    );
  });

  it('stay on the device when they are of the member whom another tab has signed in', async () => {
    start();
    const storage = TestBed.inject(StorageService);
    const key = 'type=directory&groupId=1&courtId=54';
    // The owner is b, while the member who signs out is a.
    const ofAnother = { mode: 'delivery', storeId: 1, deliveryAddress: { id: 8, ownerId: 'b' } };
    signIn('a');
    await storage.setStorage(key, ofAnother);
    TestBed.inject(MemberContext).logout();
    // A record that must stay unchanged gives nothing to wait for, so pending work gets time to
    // run before the check.
    await vi.waitFor(() => settle());
    expect(await storage.getStorage(key)).toEqual(ofAnother);
  });

  it('are not taken over from another member', () => {
    const { directory } = start();
    // Puts in an address of the given owner, refreshes, and returns the id that is left: 1 for the
    // signed-in member a, undefined for b.
    const restore = (ownerId: string) => {
      directory.state = { mode: 'delivery', storeId: 1, deliveryAddress: { ...home, ownerId } as Address };
      TestBed.inject(Places).book.refresh();
      return directory.state?.deliveryAddress?.id;
    };
    signIn('a');
    expect([restore('a'), restore('b')]).toEqual([1, undefined]);
  });

  it('do not come back with the back button once their member has left', () => {
    const { directory } = start();
    signIn('a');
    directory.state = { mode: 'delivery', storeId: 1, asap: true, deliveryAddress: home };
    const places = TestBed.inject(Places);
    // Going to store 2 leaves the delivery at store 1 behind. The logout falls in between, so the
    // return must bring back the mode and the store without the address.
    places.arrive({ storeId: 2, mode: 'takeaway' });
    TestBed.inject(MemberContext).logout();
    places.arrive({ storeId: 1, mode: 'delivery' });
    expect(directory.state).toMatchObject({ mode: 'delivery', storeId: 1, deliveryAddress: null });
  });
});

describe('the address form', () => {
  // Floor is optional, so a test can submit with the street alone filled in.
  const fields = [{ name: 'street', required: true }, { name: 'floor' }];

  function openForm(place: object | null) {
    const fixture = TestBed.createComponent(AddressFormComponent);
    // Filled as the form emits, so a test can submit several times and then compare all answers in
    // order.
    const answers: AddressAnswer[] = [];
    fixture.componentRef.setInput('place', place);
    fixture.componentInstance.answered.subscribe((answer) => answers.push(answer));
    fixture.detectChanges();
    const host = fixture.nativeElement as HTMLElement;
    const field = (name: string) => host.querySelector<HTMLInputElement>(`#address-${name}`)!;
    async function submit(name: string, value: string) {
      // Setting the value alone does not reach the control; Angular reads it on the input event.
      Object.assign(field(name), { value }).dispatchEvent(new Event('input'));
      host.querySelector('form')!.dispatchEvent(new Event('submit'));
      await settle();
    }
    return { fixture, answers, field, submit };
  }

  it('takes the saved address of that place, but saves another floor, without the session id', async () => {
    const { answer } = start({}, { form: { addressFields: fields } });
    signIn('a');
    void TestBed.inject(SavedAddresses).load(true);
    await answer('address.json', [home]);
    // The expected name "8 Bay Road" comes from the part of the label before the comma, as no name
    // is typed.
    const { answers, submit } = openForm({ Label: '8 Bay Road, Town', lat: 1.5, lng: 103.5 });
    // Floor 3 matches `home` and is answered without a request; floor 4 matches nothing and is
    // saved.
    await submit('floor', '3');
    await submit('floor', '4');
    // The reply holds just an id, so the floor, the name and the latitude expected below must come
    // from what was sent.
    await answer('address.json', { id: 7 });
    expect(answers).toMatchObject([
      { action: 'select', address: { id: 1 } },
      { action: 'saved', address: { id: 7, floor: '4', name: '8 Bay Road', latitude: 1.5 } },
    ]);
    expect(answers[1].address).not.toHaveProperty('sessionId');
  });

  // The second row notes a leave one millisecond before now, which must make no difference to the
  // outcome.
  it.each([
    ['', () => undefined],
    [' on a device that others have used before', () => noteLeave(Date.now() - 1)],
  ])('finds the address that was saved before its answer got lost%s', async (_, prepare) => {
    const { answer, requests } = start({}, { form: { addressFields: fields } });
    prepare();
    const { answers, submit } = openForm({ Label: '8 Bay Road, Town', lat: 1.5, lng: 103.5 });
    await submit('floor', '3');
    // The first submit ends in a network error, which leaves open whether the address was stored.
    // The second is answered with a list that holds it, so the form selects it.
    requests('address.json')[0].error(new ProgressEvent('error'));
    await settle();
    await submit('floor', '3');
    await answer('address.json', [home]);
    expect(answers).toMatchObject([{ action: 'select', address: { id: 1 } }]);
    // No request is left open, so the address was not sent a second time.
    expect(requests('address.json')).toEqual([]);
  });

  it('drops the position with the place that it belongs to, but not for a floor', async () => {
    const { answer } = start({}, { form: { addressFields: fields } });
    const { fixture, submit } = openForm({ Label: '8 Bay Road, Town', lat: 1.5, lng: 103.5 });
    const host = fixture.nativeElement as HTMLElement;
    await submit('floor', '3');
    fixture.detectChanges();
    expect(host.textContent).toContain('8 Bay Road, Town');
    // The body is form-encoded, which is why the number and the boolean are compared as text.
    const near = new URLSearchParams((await answer('address.json', { id: 1 })).body as string);
    expect([near.get('latitude'), near.get('geocode')]).toEqual(['1.5', 'false']);

    // A request for the address list is open after the save; an empty reply leaves nothing that
    // the next submit could match.
    await answer('address.json', []);
    // The street differs from the known "8 Bay Road", so the place counts as moved: its line
    // disappears from the page and its position is not sent.
    await submit('street', '1 Far Island');
    fixture.detectChanges();
    expect(host.textContent).not.toContain('8 Bay Road, Town');
    // A field that is missing from the body reads as null.
    const far = new URLSearchParams((await answer('store/address.json', { id: 2 })).body as string);
    expect([far.get('latitude'), far.get('geocode')]).toEqual([null, 'true']);
  });

  it('first looks up what the backend can fill in', async () => {
    // Read-only by its setting, yet open in the lookup round, where the guest has to type it.
    const postal = { name: 'postal', autofill: true, editable: false };
    const { answer } = start({}, { form: { addressFields: [postal, ...fields] } });
    const { fixture, field, submit } = openForm(null);
    // The street is not drawn yet, as it is not an autofill field.
    expect([field('street'), field('postal').readOnly]).toEqual([null, false]);
    await submit('postal', '018956');
    await answer('address.json', { street: '10 Bay Road' });
    fixture.detectChanges();
    // The street comes from the reply. The postal code was typed and carried over, so it has a
    // value and its read-only setting applies again.
    expect([field('street').value, field('postal').readOnly]).toEqual(['10 Bay Road', true]);
  });
});
