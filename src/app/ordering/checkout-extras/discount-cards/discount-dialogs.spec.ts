/*
 * Tests the dialogs for discount cards through their rendered buttons and inputs, together with
 * the form and the role rows behind them. The helper open() enters a store with the given
 * settings, puts saved cards into the real PhDiscountCardService and shows one dialog. The tests
 * then compare the answers the dialog gave with what the service holds afterwards. Several of them
 * submit or click twice to prove that a dialog answers only once.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import type { PhDiscountCard } from '../../../model/order/order-records';
import { CardForm } from './card-form';
import PhDiscountDeleteConfirmationDialogComponent from './ph-discount-delete-confirmation-dialog.component';
import PhDiscountDialogComponent from './ph-discount-dialog.component';
import PhDiscountDiningInDialogComponent from './ph-discount-dining-in-dialog.component';
import { type CardDiscount, type Role, roleEntries } from './role-entries';

/**
 * Without max the discount has no maximum. The empty store and mode lists restrict nothing, as the
 * first case of the role rows shows, and "more" can override each of these values.
 */
function discount(demos: string[], max?: number, more: CardDiscount = {}): CardDiscount {
  return { conditions: [{ demos }], benefits: [{ max }], enabledStoreIds: [], modes: [], ...more };
}

/**
 * The maxima differ, 4 for disability and 2 for elder, so a test can tell which role's discount
 * was applied.
 */
const usual = [discount(['disability'], 4, { priority: 1 }), discount(['elder'], 2, { priority: 5 })];
/**
 * Numbers run N0, N1 and so on, so that the saved cards pass the check for duplicates.
 */
const cardsOf = (role: Role, count: number): PhDiscountCard[] =>
  Array.from({ length: count }, (_, at) => ({ role, name: 'Lola', number: `N${at}` }));

function open(
  { saved = cardsOf('elder', 0), isUseNewLogic = false, discounts = usual, mode = 'takeaway', groupSize = 0 },
  component: Type<unknown> = PhDiscountDialogComponent,
) {
  enterStore([], { config: { SC_PWD: { isUseNewLogic } } }, mode, { discounts });
  // This has to happen before showDialog, because CardForm reads the saved cards in its
  // constructor. In any mode but dinein that constructor also replaces the groupSize given here.
  const service = Object.assign(TestBed.inject(PhDiscountCardService), { phCards: saved, groupSize });
  const shown = showDialog(component, {});
  // The search runs anew at each call, so it sees buttons that appeared later, and gives undefined
  // for one that is not shown.
  const button = (text: string) => shown.all('button').find((each) => each.textContent.includes(text));
  const submit = () => {
    shown.all('form')[0].dispatchEvent(new Event('submit'));
  };
  // With null as the fallback, a dialog that has no CardForm does not make the lookup throw.
  const form = shown.fixture.debugElement.injector.get(CardForm, null)!;
  return { ...shown, service, form, button, submit };
}

describe('the plain list of cards', () => {
  it('gives a second card the role that the first was changed to, and answers once', () => {
    const { form, click, button, type, all, submit, answers, service } = open({ saved: cardsOf('elder', 1) });
    form.cards.at(0).patchValue({ role: 'disability' });
    click(button('add-another-card'));
    type(all('#card-name-1')[0], 'Ben');
    // "N0" is already the number of the first card, so the first submit must show an alert and
    // give no answer. "n0" differs by case and is accepted.
    type(all('#card-number-1')[0], 'N0');
    submit();
    expect([answers, all('[role=alert]').length]).toEqual([[], 1]);
    type(all('#card-number-1')[0], 'n0');
    submit();
    submit();
    const cards = [...cardsOf('disability', 1), { role: 'disability', name: 'Ben', number: 'n0' }];
    expect([answers, service.getPhCards()]).toEqual([[{ cards }], cards]);
  });

  // Two disability cards are saved. In the first case the elder maximum of 2 would refuse a third
  // card, while the maximum of 4 for disability lets it in. The other cases have no limit to
  // reach.
  it.each([
    ['a larger maximum than another role’s', usual, 3, 0],
    ['no maximum', [discount(['disability'])], 3, 0],
    ['no discount at all', [], 3, 0],
  ])('takes a third card with %s', (_, discounts, count, alerts) => {
    const { form, click, button } = open({ saved: cardsOf('disability', 2), discounts });
    const alert = vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
    click(button('add-another-card'));
    expect([form.cards.length, alert.mock.calls.length]).toEqual([count, alerts]);
  });

  it('clears the saved cards when a card without a role is confirmed', () => {
    const { form, submit, answers, service } = open({ saved: cardsOf('elder', 1) });
    // The card that replaces the first deleted one still takes selectedRole, which is cleared only
    // afterwards. The second delete is needed to arrive at a card without a role.
    form.deleteCardField(0);
    form.deleteCardField(0);
    submit();
    expect([answers, service.getPhCards()]).toStrictEqual([[{ cards: {} }], []]);
  });

  it('shows the brand’s policy when the store has none, without its scripts', async () => {
    const { all, fixture } = open({});
    const answer = (owner: string, data: object[]) =>
      TestBed.inject(HttpTestingController)
        .expectOne(({ params }) => params.has(owner))
        .flush({ data });
    // The store's answer has no entry with the country-policy trigger, so the text has to come
    // from the answer for the brand.
    answer('storeId', [{ body: 'News' }]);
    answer('brandId', [{ trigger: ['country-policy'], body: '<b onclick="steal()">Law</b>' }]);
    fixture.detectChanges();
    await vi.waitFor(() => expect(all('.prose')[0].innerHTML).toBe('<b>Law</b>'), 5000);
  });
});

describe('the cards under role rows', () => {
  const both = ['elder', 'disability'];

  // The expected rows show the rules: null modes count as no restriction, but undefined modes or
  // undefined enabledStoreIds rule a discount out, as do another mode or another store. In the
  // second case disability comes before elder, though the first case has them the other way round.
  it.each<[CardDiscount[], string[]]>([
    [[discount([...both].reverse())], both],
    [
      [discount(['elder'], 1, { priority: 1 }), discount(both, 1, { priority: 5 })],
      ['disability', 'elder'],
    ],
    [[discount(['elder'], 1, { modes: null }), discount(both, 1, { modes: undefined })], ['elder']],
    [[discount(['elder'], 1, { modes: ['dinein'], enabledStoreIds: [7] })], ['elder']],
    [[discount(both, 1, { modes: ['delivery'] }), discount(both, 1, { enabledStoreIds: [8] })], []],
    [[discount(both, 1, { enabledStoreIds: undefined })], []],
  ])('has a row for each role with a discount here (case %#)', (discounts, rows) => {
    // The copy proves that roleEntries leaves its input alone; the discounts come from the app
    // context and are read again at each selectDiscount.
    const before = structuredClone(discounts);
    const entries = roleEntries(discounts, 7, 'dinein', String);
    expect(entries.flatMap(({ conditions }) => conditions![0].demos)).toEqual(rows);
    expect(discounts).toEqual(before);
  });

  it.each([
    ['name', ['Ma. Luz Cruz ', '林美玲'], [' Luz', '  ', 'Luz 2', 'Ana-Luz', 'Peña', '🙂']],
    ['number', ['AB 12.3'], [' 12', '12-3', '12/3']],
  ] as const)('checks the %s', (field, right, wrong) => {
    const control = open({ isUseNewLogic: true }).form.cards.at(0).controls[field];
    // Sets the text and returns whether the control accepts it. Filtering the right and wrong
    // texts together must leave exactly the right ones, in their order.
    const passes = (text: string) => (control.setValue(text), control.valid);
    expect([...right, ...wrong].filter(passes)).toEqual(right);
  });

  // Each case meets another limit. Two cards in a group of three leave room, and in a group of two
  // they do not. Four cards reach the disability maximum of 4. Without a maximum this layout
  // offers no second card, unlike the plain list. Thirty cards stay below 99, so there the limit
  // is the groupSize that CardForm sets for orders other than dinein.
  it.each([
    ['a group of three', { mode: 'dinein', groupSize: 3 }, 2, true, false],
    ['a group of two', { mode: 'dinein', groupSize: 2 }, 2, false, false],
    ['the discount’s maximum', {}, 4, false, false],
    ['a discount without a maximum', { discounts: [discount(both)] }, 1, false, false],
    ['thirty cards to take away', { discounts: [discount(both, 99)] }, 30, false, true],
  ])('offers another card or not: %s', (_, plan, count, canAdd, hasNote) => {
    const { button, all } = open({ ...plan, isUseNewLogic: true, saved: cardsOf('disability', count) });
    expect([!!button('add-another-card'), !!all('p.ui-note').length]).toEqual([canAdd, hasNote]);
  });

  it('gives up the saved cards of another role only together with an answer', async () => {
    const { all, click, form, service, answers } = open({ isUseNewLogic: true, saved: cardsOf('elder', 2) });
    vi.spyOn(TestBed.inject(RoutingService), 'navigateCloseAllModal').mockReturnValue();
    // The mocked question emits nothing; the test takes the callback from the third argument and
    // plays the guest's reply itself.
    const question = vi.spyOn(TestBed.inject(DialogService), 'showConfirmCancle').mockReturnValue(of());
    click(all('[role=radio]')[1]);
    const { callback } = question.mock.lastCall![2]!;
    // A null reply must leave both elder cards in the form. "OK" leaves one blank disability card
    // and the maximum of 4.
    callback!(null);
    expect(form.cards.length).toBe(2);
    callback!('OK');
    expect([form.cards.value, form.maxApplication]).toMatchObject([[{ role: 'disability', name: '' }], 4]);
    // The service still has the two old cards at this point. They go only when the dialog closes
    // with its answer.
    expect(service.getPhCardsAmount()).toBe(2);
    click(all('.close-btn')[0]);
    await vi.waitFor(() => expect([answers, service.getPhCards()]).toStrictEqual([[{ cards: {} }], []]));
  });
});

describe('the question how many are dining', () => {
  // The columns are the group size so far, the saved cards, the typed text, the answer and whether
  // a warning shows. With a group of 4 and 2 cards, typing 1 is refused with a warning. With no
  // group size yet, the same 1 is warned about but still answered.
  it.each([
    [0, 0, '3', 3, false],
    [0, 0, '2.5', 2.5, false],
    [0, 0, '-1', undefined, false],
    [4, 2, '1', undefined, true],
    [4, 2, '2', 2, false],
    [0, 2, '1', 1, true],
  ])('with a group of %i and %i cards, %s answers %s', (groupSize, count, typed, answered, isWarned) => {
    const plan = { groupSize, saved: cardsOf('elder', count) };
    const { type, all, submit, answers } = open(plan, PhDiscountDiningInDialogComponent);
    type(all('input')[0], typed);
    submit();
    submit();
    expect(answers).toEqual(answered ? [{ groupSize: answered }] : []);
    expect(!!all('[role=alert]')[0].textContent.trim()).toBe(isWarned);
  });
});

describe('the question before cards are removed', () => {
  // One saved elder card brings up the senior question, none the other one. The number of cards is
  // the same afterwards, even after "proceed".
  it.each([
    [1, 'senior-citizen-delete', 'proceed', true],
    [0, 'pwd-delete', 'cancel', false],
  ])('with %i senior cards asks %s, and removes nothing itself', (count, question, tapped, confirm) => {
    const plan = { saved: cardsOf('elder', count) };
    const { all, click, button, answers, service } = open(plan, PhDiscountDeleteConfirmationDialogComponent);
    expect(all('p')[0].textContent).toContain(question);
    click(button(tapped));
    click(button(tapped));
    expect([answers, service.getPhCardsAmount()]).toEqual([[{ confirm }], count]);
  });
});
