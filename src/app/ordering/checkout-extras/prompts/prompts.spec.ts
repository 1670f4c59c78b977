/*
 * Tests the prompts by what they render and what they answer: a store is entered first, then a
 * dialog is opened, tapped through its DOM, and its collected answers are compared. The address
 * check is a plain function and is called directly. For the payment prompt the method search and
 * the navigation are replaced by spies, so no route really changes.
 */
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { RoutingService } from '../../../core/routing/routing.service';
import type { FormFieldRecord } from '../../../model/forms/form-fields';
import type { PaymentDescriptor } from '../../../payment/framework/methods/payment-descriptor';
import { PaymentManager } from '../../../payment/framework/methods/payment-manager';
import { openAddressFields } from './address-check';
import ByodQrcodeDialogComponent from './byod-qrcode-dialog.component';
import PaymentSelectorDialogComponent from './payment-selector-dialog.component';
import QuickRegConfirmDialogComponent from './quick-reg-confirm-dialog.component';
import TncDialogComponent from './tnc-dialog.component';
import UseRewardDialogComponent from './use-reward-dialog.component';

describe('the address fields that are asked', () => {
  const [street, floor, unit] = ['street', 'floor', 'unit'].map((name) => ({ name, required: true }));
  const [note, door] = [{ name: 'note' }, { name: 'door' }];

  // In the first row the floor is asked because '' counts as missing, the note although it has a
  // text, and the door not, as it isn't required. In the third the street is left to the map, and
  // a floor of 0 counts as a value. In the last the 'line' field makes it a one-line address, so
  // even the required unit is dropped.
  it.each<[FormFieldRecord[], object, string[]]>([
    [[street, floor, door, note], { street: 'Bay', floor: '', note: 'Ring' }, ['floor', 'note']],
    [[street, floor], { street: 'Bay', floor: null }, ['floor']],
    [[{ ...street, autofill: true }, floor], { floor: 0 }, []],
    [[{ name: 'line', required: true, autofill: true }, unit, note], {}, ['note']],
  ])('%j of %j', (fields, address, expected) => {
    expect(openAddressFields(fields, address).map(({ name }) => name)).toEqual(expected);
  });
});

describe('rewards', () => {
  const offer = (id: number) => ({ id, reward: { name: `Reward ${id}`, desc: 'About' } });
  // Offers 1 to 3 can be used and offer 4 cannot; whether several may be combined comes from the
  // store's config.
  function open(isMultiOffer: boolean, inUse: number[]) {
    enterStore([], { config: { isMultiOffer } });
    const shown = showDialog(UseRewardDialogComponent, {
      availableOffers: [1, 2, 3].map(offer),
      unavailableOffers: [offer(4)],
      selectedOffers: inUse.map(offer),
    });
    const [confirm] = shown.all<HTMLButtonElement>('footer button');
    const tap = (at: number) => shown.click(shown.all('app-offer-card h3')[at]);
    return { ...shown, confirm, tap };
  }

  // In the first row the tap at index 1 hits offer 2, which replaces offer 1. In the second, offer
  // 9 is not among the available ones and so is missing from the expected answer.
  it.each([
    ['take the place of the one in use', false, [1], 1, [2]],
    ['join those in use that still apply', true, [3, 9, 1], 0, [1, 3, 2]],
  ])('%s', (_, isMultiOffer, inUse, tapped, expected) => {
    const { tap, click, confirm, answers } = open(isMultiOffer, inUse);
    tap(tapped);
    click(confirm);
    expect(answers).toEqual([{ selectedOffers: expected.map(offer) }]);
  });

  it('are unmarked by a second tap; details and unusable ones mark nothing', () => {
    const { tap, click, all, confirm } = open(false, [1]);
    expect(confirm.disabled).toBe(false);
    // Takes the mark off offer 1, the only one in use.
    tap(0);
    // Offer 4, which is unavailable.
    tap(3);
    click(all('[aria-expanded]')[1]);
    // Confirm is disabled only if neither the unusable offer nor the opened details marked
    // anything. The single description belongs to the card that was unfolded.
    expect([confirm.disabled, all('.prose').length]).toEqual([true, 1]);
  });
});

describe('the way to pay', () => {
  async function open(member: object, input = {}) {
    enterStore([], {}, 'byod', { crm: { features: ['ecredit'] }, member });
    const manager = TestBed.inject(PaymentManager);
    // It has no label, so a tap goes straight on to the checkout.
    const cash = { id: 'cash', name: 'cash', iconName: [] } as unknown as PaymentDescriptor;
    vi.spyOn(manager, 'getSupportedPayments').mockResolvedValue([cash]);
    const navigate = vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue();
    const shown = showDialog(PaymentSelectorDialogComponent, input);
    // The methods are searched asynchronously after the start, so the list is there only after
    // this wait and another round of change detection.
    await shown.fixture.whenStable();
    shown.fixture.detectChanges();
    return { ...shown, manager, navigate, cash };
  }

  it.each([
    [{}, null],
    [{ overrideMode: true }, true],
  ])("opens a table's bill only when asked to: %j", async (input, overrideMode) => {
    const { all, click, manager, navigate, cash } = await open({ guest: true }, input);
    // Cash alone: the CRM has 'ecredit', but a guest is not offered the wallet.
    expect(all('.method')).toHaveLength(1);
    click(all('.ui-choice')[0]);
    // The second tap must do nothing, which is why a single navigation is expected below.
    click(all('.ui-choice')[0]);
    expect(manager.preSelectPayment).toEqual({ config: cash, subPayment: null });
    // Without the input overrideMode stays null. The key is undefined in the second row, and
    // toEqual passes over undefined properties.
    expect(navigate.mock.calls).toEqual([
      [expect.stringMatching(/checkout$/), { queryParams: { back: true, overrideMode, repayment: null } }],
    ]);
  });
});

describe('terms', () => {
  beforeEach(() => enterStore([]));

  it('run no script, from their text or their address', async () => {
    const markup = '<b>Terms</b><img src="x" onerror="alert(1)">';
    const text = showDialog(TncDialogComponent, { agreement: { title: markup, body: markup } });
    // One 'b' from the title and one from the body. Waiting for them matters, as the next check
    // would also pass on an empty page.
    await vi.waitFor(() => expect(text.all('b')).toHaveLength(2));
    expect(text.all('[onerror]')).toEqual([]);
    // Without an agreement the address itself goes into the iframe, and the sanitiser has to
    // replace it.
    const page = showDialog(TncDialogComponent, { tncUrl: 'javascript:alert(1)' });
    expect(page.all<HTMLIFrameElement>('iframe')[0].src).toBe('about:blank');
  });

  // The box is ticked from the start. A FAQ loses the button but keeps the box, and hideFooter
  // removes both.
  it.each([
    [{ needToAgreeMarketing: true }, 1, 1],
    [{ needToAgreeMarketing: true, isFAQ: true }, 1, 0],
    [{ needToAgreeMarketing: true, hideFooter: true }, 0, 0],
  ])('%j have %i ticked boxes and %i buttons', (input, boxes, buttons) => {
    const { all } = showDialog(TncDialogComponent, input);
    expect([all('input:checked').length, all('.ui-btn').length]).toEqual([boxes, buttons]);
  });
});

it.each([
  [false, 'skip', 'continue'],
  [true, 'checkout', 'continue'],
  [true, 'input-password', 'stay'],
])('the password question (registered: %s) answers "%s" with %s', (isRegistered, label, action) => {
  enterStore([]);
  const { all, click, answers } = showDialog(QuickRegConfirmDialogComponent, { isRegistered });
  // The texts are compared as translation keys, so the button is found by the end of its key:
  // '.skip' fits 'byod.pages.checkout-page.skip'. The dot keeps a longer last part from matching.
  click(all('button').find(({ textContent }) => textContent.trim().endsWith(`.${label}`)));
  expect(answers).toEqual([{ action }]);
});

it("an order's code shows with its number, and nothing without an order", () => {
  enterStore([]);
  const { all } = showDialog(ByodQrcodeDialogComponent, { order: { orderNo: 1024, qrcode: 'pay' } });
  expect([all('p')[0].textContent, all('app-qr-code').length]).toEqual(['#1024', 1]);
  expect(showDialog(ByodQrcodeDialogComponent).all('p, app-qr-code')).toEqual([]);
});
