/*
 * Runs the modifier dialogs against a small store and checks what they write into an order line,
 * what it then costs and how often they answer. `start` makes the store, the cart and the lines,
 * `show` opens a component and taps modifiers by name, and `modifiersOf` reads the outcome back
 * from the line. The tests go through the real cart and builders, so a change in the pricing or in
 * the rules for groups shows up here too.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import type { AuxInput } from '../../../core/routing/modal-stack';
import { CartService } from '../../../engine/cart/cart.service';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { Json } from '../../../model/data';
import { deepCopy } from '../../../model/deep-copy';
import { OrderItem } from '../../../model/items/order-item';
import { AllModifiersDialogComponent } from './all-modifiers-dialog.component';
import { ItemModifiersDialogComponent } from './item-modifiers-dialog.component';
import { MainItemModifiersComponent } from './main-item-modifiers.component';
import { SegmentModifiersDialogComponent } from './segment-modifiers-dialog.component';

/**
 * The items in `start` carry no ids of their own; the tests look up Burger under 100 and Set under
 * 101.
 */
const [BURGER, SET, STEAK] = [100, 101, 51];
/**
 * One unit is included and at most two more can be charged. Leaving it out puts modifier 22 in its
 * place.
 */
const onion = { id: 21, name: 'Onion', price: 0.5, baseQty: 1, min: 0, max: 3, absentId: 22 };
/**
 * A group with `min: 0` may stay empty. Those that name no `min`, such as Bun, must be filled
 * before a dialog confirms, and Bun, which names no `max` either, holds one choice.
 */
const groups: Json[] = [
  { id: 20, name: 'Onion', min: 0, max: 3, items: [onion, { id: 22, name: 'No onion' }] },
  {
    id: 30,
    name: 'Sauces',
    min: 0,
    max: 3,
    repeat: true,
    choiceLimit: 2,
    items: ['Ketchup', 'Mustard', 'Mayo'].map((name, at) => ({ id: 31 + at, name, price: 1, min: 0 })),
  },
  {
    id: 40,
    name: 'Bun',
    items: [
      { id: 41, name: 'Brioche' },
      { id: 42, name: 'Rye', price: 2 },
      { id: 43, name: 'Pretzel', inventory: 0 },
      { id: 45, name: 'Sesame', inventory: -999 },
      { id: 44, name: 'Pumpkin', end: 1000 },
    ],
  },
  {
    id: 50,
    name: 'Dishes',
    max: 3,
    repeat: true,
    items: [{ id: STEAK, name: 'Steak', mgroupIds: [20, 40] }],
  },
  {
    id: 60,
    name: 'Cheese',
    max: 4,
    items: [{ id: 61, name: 'Cheddar', price: 1, baseQty: 2, min: 0, max: 4 }],
  },
  {
    id: 70,
    name: 'Milk',
    items: [
      { id: 71, name: 'Full cream', baseQty: 1, min: 0, max: 1 },
      { id: 72, name: 'Oat', price: 2 },
    ],
  },
  {
    id: 80,
    name: 'Extras',
    min: 0,
    items: [
      { id: 81, name: 'Egg', price: 1, inventory: 0 },
      { id: 82, name: 'Bacon', price: 2 },
    ],
  },
];

/**
 * The order of the ids decides the section numbers: with the default, Bun is `section-2`.
 */
function start(mgroupIds = [20, 30, 40]) {
  const items = [
    { name: 'Burger', price: 10, mgroupIds },
    { name: 'Set', price: 20, groupIds: [50], mgroupIds: [40] },
  ];
  // Cloned because a test changes `max` on a group of the menu, which must not reach the next
  // test.
  const entered = enterStore(items, { groups: structuredClone(groups) });
  const { store } = entered;
  const { c, ig } = store.menu!.rimap![BURGER];
  const cart = TestBed.inject(CartService);
  const builderOf = (id: number) => {
    const item = store.menu!.imap![id];
    cart.flatten(c, deepCopy(item));
    return cart.createOrderItemBuilderByMainItem(store, c, ig, item);
  };
  /** A set with two steaks. */
  const twoSteaks = () => {
    const oibuilder = builderOf(SET);
    const group = store.menu!.gmap![50];
    for (let count = 0; count < 2; count++) cart.add(oibuilder, group.items[0], group);
    // One object serves both kinds of set dialog; the one for an item reads `store`, `item` and
    // `oibuilder` from it.
    return { store, group, oibuilder, item: group.items[0], orderItem: oibuilder.build()! };
  };
  return { ...entered, cart, builderOf, twoSteaks, mainGroup: ig, line: builderOf(BURGER).build()! };
}

/**
 * `input` is what a dialog is opened with, `inputs` are the component's own inputs, which
 * `MainItemModifiersComponent` needs.
 */
function show<T>(dialog: Type<T>, input: AuxInput = {}, inputs: Json = {}) {
  const shown = showDialog(dialog, input, inputs);
  const { all, click } = shown;
  // Matches the start of the shown text and takes the first hit. An onion that was taken off reads
  // "No onion" and is no longer found as "Onion".
  const entry = (name: string) =>
    all('[aria-pressed]').find((each) => each.textContent.trim().startsWith(name));
  /** "-Onion" is that modifier's minus button. */
  const tap = (...names: string[]) =>
    names.forEach((name) =>
      click(name.startsWith('-') ? all(`[aria-label$="${name.slice(1)}"].minus-btn`)[0] : entry(name)),
    );
  return { ...shown, entry, tap };
}

/**
 * Sorted, so the order of the taps doesn't matter. An included modifier that nobody touched isn't
 * listed, while one that was left out appears with quantity 0 beside its replacement.
 */
const modifiersOf = (line: OrderItem) =>
  OrderItem.getFlattenItems(line, true)
    .filter(({ modifier }) => modifier)
    .map(({ name, quantity }) => `${quantity} ${name}`)
    .sort();

const scrolledTo: string[] = [];
beforeEach(() => {
  scrolledTo.length = 0;
  // A plain function, not an arrow, so that `this` is the element being scrolled to.
  Element.prototype.scrollIntoView = function () {
    scrolledTo.push(this.id);
  };
});
// The stub sits on a prototype that all elements share, so it is removed after each test.
afterEach(() => Reflect.deleteProperty(Element.prototype, 'scrollIntoView'));

describe('all modifiers', () => {
  // All cases pick a bun, as the dialog wouldn't confirm without one. The totals start from the
  // burger's 10: three taps on Onion reach its maximum of 3 at the second, so Rye and two extra
  // units make 10 + 2 + 1 = 13. In the sauce case Mustard would be a third kind and the last Mayo
  // a fourth unit, so 10 + 2 + 3 = 15 remains.
  it.each([
    ['a group of one switches', ['Brioche', 'Rye'], ['1 Rye'], 12],
    ['what is sold out or being prepared takes no tap', ['Brioche', 'Pretzel', 'Sesame'], ['1 Brioche'], 10],
    ['an included modifier can be left out', ['Rye', '-Onion'], ['0 Onion', '1 No onion', '1 Rye'], 12],
    ['only further units of it are charged', ['Rye', 'Onion', 'Onion', 'Onion'], ['1 Rye', '3 Onion'], 13],
    [
      'a third sauce is refused, more of two are not',
      ['Rye', 'Ketchup', 'Mayo', 'Mustard', 'Mayo', 'Mayo'],
      ['1 Ketchup', '1 Rye', '2 Mayo'],
      15,
    ],
    [
      'a sauce taken off makes room for another',
      ['Rye', 'Ketchup', 'Mayo', '-Mayo', 'Mustard'],
      ['1 Ketchup', '1 Mustard', '1 Rye'],
      14,
    ],
  ])('%s', (_case, taps, modifiers, total) => {
    const { line } = start();
    const { dialog, tap, answers } = show(AllModifiersDialogComponent, { orderItem: line });
    tap(...taps);
    expect(modifiersOf(line), 'before the confirmation').toEqual([]);
    // The second confirmation must neither answer again nor add the modifiers twice.
    dialog.confirmClicked();
    dialog.confirmClicked();
    expect(answers).toEqual([{ orderItem: line }]);
    expect([modifiersOf(line), line.total]).toEqual([modifiers, total]);
  });

  it.each([1, 2])('takes off what has run out since, where %i can be chosen', (max) => {
    const { store, line, orderManager } = start([80]);
    const group = Object.assign(store.menu!.gmap![80], { max });
    const builder = new ModifierBuilder(store, line);
    // Set through the builder, as the picker would refuse an egg with no inventory.
    builder.setMod(builder.items[0], group, group.items[0], 1);
    orderManager.addOrderItem(builder.build());
    const { dialog, entry, tap } = show(AllModifiersDialogComponent, { editOi: line, edit: true });
    // The first tap can still take the egg off, so the entry is muted but not disabled. After that
    // a tap could only add it, so the entry is disabled and the second tap does nothing.
    expect(entry('Egg')!.ariaDisabled).toBeNull();
    tap('Egg', 'Egg');
    expect(entry('Egg')!.ariaDisabled).toBe('true');
    dialog.confirmClicked();
    expect([modifiersOf(line), line.total]).toEqual([[], 10]);
  });

  it('leads to the group that is missing, and offers neither an absent nor an outdated modifier', () => {
    const { dialog, answers, all, entry, tap } = show(AllModifiersDialogComponent, {
      orderItem: start().line,
    });
    dialog.confirmClicked();
    // Onion and Sauces may stay empty, so Bun, the third group, is the first one missing. "No
    // onion" is hidden as the replacement of another modifier, and Pumpkin's `end` lies one second
    // after the epoch.
    expect([answers, scrolledTo]).toEqual([[], ['section-2']]);
    expect([entry('No onion'), entry('Pumpkin')]).toEqual([undefined, undefined]);
    expect(all('#section-2 .ui-tag-bad')).toHaveLength(1);
    tap('Rye');
    expect(all('#section-2 .ui-tag-bad')).toHaveLength(0);
  });

  it('changes one unit of a cart line, which keeps its discount, its mark and its remark', () => {
    const { line, orderManager } = start([30]);
    Object.assign(line, { quantity: 3, note: 'Hot please', offerId: 8 });
    orderManager.addOrderItem(line, true, '7#8');
    const { dialog, tap } = show(AllModifiersDialogComponent, { editOi: line, edit: true });
    tap('Mayo');
    dialog.confirmClicked();
    dialog.confirmClicked();
    // Of three burgers two stay in the old line and one moves to a new line with Mayo: 2 × 10 + 11
    // = 31. `others` being empty shows that the second confirmation split nothing more.
    const [changed, ...others] = orderManager.order!.orderitems.filter((each) => each !== line);
    expect([line.quantity, modifiersOf(line), others]).toEqual([2, [], []]);
    expect(changed).toMatchObject({
      quantity: 1,
      note: 'Hot please',
      discountId: '7#8',
      offerId: 8,
      recommended: true,
    });
    expect(orderManager.order!.total).toBe(31);
  });

  it('leaves the cart line whole when the points do not cover the change, and can be tried again', () => {
    const { line, orderManager } = start([30]);
    orderManager.order!.usablePoints = 60;
    line.points = 60;
    orderManager.addOrderItem(line);
    const { dialog, answers, tap } = show(AllModifiersDialogComponent, { editOi: line, edit: true });
    tap('Mayo');
    // The member has spent them elsewhere meanwhile.
    orderManager.order!.usablePoints = 20;
    // The line needs 60 points and 20 are left. Trying twice shows that the first failure left
    // nothing behind: the same line is in the order, without Mayo, and no answer was given.
    for (let tries = 0; tries < 2; tries++) expect(() => dialog.confirmClicked()).toThrow();
    expect([orderManager.order!.orderitems, modifiersOf(line), answers]).toEqual([[line], [], []]);

    orderManager.order!.usablePoints = 60;
    dialog.confirmClicked();
    expect([orderManager.order!.usedPoints, modifiersOf(line)]).toEqual([60, ['1 Mayo']]);
  });

  it('does not change a line that is in the cart by now, when the forward button brings the dialog back', () => {
    const { line, orderManager } = start([30]);
    orderManager.addOrderItem(line);
    const { dialog, tap, answers } = show(AllModifiersDialogComponent, { orderItem: line });
    tap('Mayo');
    dialog.confirmClicked();
    // The answer has to be another line object, as changing the given one would change the cart.
    expect([modifiersOf(line), modifiersOf(answers[0]['orderItem'])]).toEqual([[], ['1 Mayo']]);
  });

  it('charge nothing and note nothing when they are only opened', () => {
    const { line } = start([20, 60]);
    const { dialog, all, answers } = show(AllModifiersDialogComponent, { orderItem: line });
    // There is "No onion" for the kitchen, and nothing to tell it of less cheese.
    expect(all('.minus-btn').map((button) => button.ariaLabel)).toEqual([expect.stringContaining('Onion')]);
    dialog.confirmClicked();
    expect([modifiersOf(line), line.total, answers]).toEqual([[], 10, [{ orderItem: line }]]);
  });

  it('hold one milk, however often they are opened', () => {
    const { line } = start([70]);
    const confirm = (...taps: string[]) => {
      const { dialog, tap } = show(AllModifiersDialogComponent, { orderItem: line });
      tap(...taps);
      dialog.confirmClicked();
      return [modifiersOf(line), line.total];
    };
    // Each call opens a new dialog on the same line. Reopening must neither bring the included
    // milk back beside Oat nor charge Oat again, and choosing Full cream returns the line to its
    // plain state at 10.
    expect(confirm('Oat')).toEqual([['1 Oat'], 12]);
    expect(confirm()).toEqual([['1 Oat'], 12]);
    expect(confirm('Full cream')).toEqual([[], 10]);
  });

  it('and the cart agree that an untouched included modifier fills its required group', () => {
    const { builderOf, cart, mainGroup } = start([60]);
    const builder = builderOf(BURGER);
    const { dialog, answers } = show(AllModifiersDialogComponent, { orderItem: builder.build() });
    dialog.confirmClicked();
    expect(modifiersOf(answers[0]['orderItem'])).toEqual([]);
    // Cheddar comes with two units and its group names no `min`. The dialog and the cart check
    // this separately, so both are asked.
    expect(cart.isRequiredModifierSelect(builder, mainGroup)).toBe(true);
  });
});

describe.each([
  [
    'a group',
    SegmentModifiersDialogComponent as Type<SegmentModifiersDialogComponent | ItemModifiersDialogComponent>,
  ],
  ['an item', ItemModifiersDialogComponent],
])('the modifiers of %s in a set', (_case, type) => {
  it('are chosen for each unit, and the button leads to the one that lacks some', async () => {
    const input = start().twoSteaks();
    const { dialog, fixture, tap, all, answers } = show(type, input);
    tap('Rye');
    dialog.confirmClicked();
    // The dialog switches to the second steak's tab first; its sections have to be drawn before
    // one can be scrolled to.
    await fixture.whenStable();
    expect(all('[role=tab]').map((tab) => tab.getAttribute('aria-selected'))).toEqual(['false', 'true']);
    // A steak has the groups Onion and Bun, so Bun is `section-1` here. The next tap lands on the
    // second unit.
    expect([answers, scrolledTo]).toEqual([[], ['section-1']]);
    tap('Brioche');
    dialog.confirmClicked();
    dialog.confirmClicked();
    const line = input.oibuilder.build()!;
    expect(answers).toHaveLength(1);
    // Each bun follows its own steak, which shows that the choices weren't mixed up. Rye adds 2 to
    // the set's 20.
    expect(line.items.map(({ name }) => name)).toEqual(['Set', 'Steak', 'Rye', 'Steak', 'Brioche']);
    expect(line.total).toBe(22);
  });

  it('stay as they were when the guest closes the dialog', () => {
    const input = start().twoSteaks();
    const { tap, click, all, answers } = show(type, input);
    tap('Rye');
    click(all('.close-btn')[0]);
    click(all('.close-btn')[0]);
    // Closing twice gives a single empty answer, and the Rye that was tapped never reaches the
    // line.
    expect([answers, modifiersOf(input.oibuilder.build()!)]).toEqual([[{}], []]);
    expect(input.orderItem.groups).toHaveLength(2);
  });
});

it('lists the modifiers for a guest who only browses, with nothing to tap', () => {
  const { twoSteaks, orderContext } = start();
  orderContext.viewMode = true;
  const { store, group, item } = twoSteaks();
  const { all } = show(SegmentModifiersDialogComponent, { store, group, item, orderContext });
  const listed = all('li').map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  // Without a builder nothing is filtered, so even the replacement, the sold-out buns and the
  // outdated one are listed.
  expect(listed).toEqual(['Onion +$ 0.5', 'No onion', 'Brioche', 'Rye +$ 2', 'Pretzel', 'Sesame', 'Pumpkin']);
  expect(all('.ui-body button, footer')).toEqual([]);
});

it('shows an included modifier in a list by what is beyond it, and follows the page to a new builder', () => {
  const { builderOf, store } = start([20]);
  const orderItemBuilder = builderOf(BURGER);
  const newBuilder = () => new ModifierBuilder(store, orderItemBuilder.build()!);
  const inputs = { orderItemBuilder, mdBuilder: newBuilder(), originItem: store.menu!.imap![BURGER] };
  const { dialog, fixture, tap, all } = show(MainItemModifiersComponent, {}, inputs);
  // Plays the page's part: it builds each change into the line and hands in a new builder, which
  // must read the choice back from there.
  dialog.updateMdBuilder.subscribe((builder) => {
    builder.build();
    fixture.componentRef.setInput('mdBuilder', newBuilder());
  });
  const row = () => all('.ui-row')[0].textContent;
  expect(row()).toContain('regular');
  // From the included unit two taps lead to quantity 3, shown as two extra units for 2 × 0.5 = 1.
  // Three taps on minus then go down to 0, where the row takes the replacement's name.
  tap('Onion', 'Onion');
  expect(row()).toMatch(/\+\$ 1\s+x2/);
  tap('-Onion', '-Onion', '-Onion');
  expect(row()).toMatch(/^\s*No onion/);
  expect(modifiersOf(orderItemBuilder.build()!)).toEqual(['0 Onion', '1 No onion']);
});
