import { DeferBlockState, TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { Json } from '../../../model/data';
import type { OrderItem } from '../../../model/items/order-item';
import { AlacarteDialogComponent } from './alacarte-dialog.component';

const cheese = { id: 20, min: 0, items: [{ id: 21, name: 'Cheese', price: 2 }] };

function start(item: Json, menu: Json = {}, mode = 'takeaway') {
  const { store, orderManager } = enterStore(
    [{ name: 'Dish', price: 10, ...item }],
    { groups: [structuredClone(cheese)], ...menu },
    mode,
  );
  const { c, ig, i } = store.menu!.rimap![100];
  const dialogs = TestBed.inject(DialogService);
  const alert = vi.spyOn(dialogs, 'showAlert').mockReturnValue(undefined);
  const openAux = vi.spyOn(dialogs, 'openAux').mockReturnValue();
  vi.spyOn(TestBed.inject(RoutingService), 'navigateCloseModal').mockReturnValue();
  const show = (input: Json = {}) =>
    showDialog(AlacarteDialogComponent, { category: c, mainItemGroup: ig, mainItem: i, ...input });
  const add = (quantity = 1, note = '') => {
    const { dialog } = show();
    dialog.totalQty.set(quantity);
    dialog.getRemark(note);
    dialog.addToCartClicked();
    return dialog;
  };
  /** Plays the modifier dialog. */
  const confirmCheese = () => {
    const [, input, , answer] = openAux.mock.lastCall!;
    const builder = new ModifierBuilder(store, input!['orderItem'] as OrderItem);
    const group = store.menu!.gmap![20];
    builder.plus(builder.items[0], group, group.items[0]);
    answer!({ orderItem: builder.build() });
  };
  const lines = () => orderManager.order!.orderitems;
  const cart = () =>
    lines().map(({ quantity, total, note }) => `${quantity} × ${total} ${note ?? ''}`.trim());
  return {
    store,
    orderManager,
    place: [c, ig, i] as const,
    alert,
    openAux,
    show,
    add,
    confirmCheese,
    lines,
    cart,
  };
}

beforeEach(() => TestBed.configureTestingModule({ imports: [AlacarteDialogComponent] }).compileComponents());

describe('a single item', () => {
  it.each([
    ['a plain one', {}, ['1 × 10 mild', '2 × 10 hot']],
    ['one whose modifiers were left alone', { mgroupIds: [20] }, ['1 × 10 mild', '2 × 10 hot']],
    ['a coupon', { type: 'coupon' }, ['1 × 10 mild', '1 × 10 hot', '1 × 10 hot']],
  ])('added twice: %s', (_, item, expected) => {
    const { add, cart } = start(item);
    add(1, 'mild');
    add(2, 'hot');
    expect(cart()).toEqual(expected);
  });

  it.each([{}, { mgroupIds: [20] }])('joins the line with the same remark: %o', (item) => {
    const { add, cart } = start(item);
    add(1, 'no peanuts');
    add(2);
    add(1, 'no peanuts');
    expect(cart()).toEqual(['2 × 10 no peanuts', '2 × 10']);
  });

  it.each([
    ['confirmed, it is a line of its own', true, ['2 × 10', '1 × 12']],
    ['left, it joins the plain line', false, ['3 × 10']],
  ])('whose modifiers are asked for beside a plain line: %s', (_, confirms, expected) => {
    const { orderManager, place, add, cart, confirmCheese } = start(
      { mgroupIds: [20] },
      { settings: { alwaysPromptModifier: true } },
    );
    for (let count = 0; count < 2; count++) orderManager.addSingleItem(...place);
    const dialog = add();
    if (confirms) confirmCheese();
    expect(cart()).toEqual(['2 × 10']);
    dialog.addToCartClicked();
    expect(cart()).toEqual(expected);
  });

  it('is refused beyond the stock, the cart counted', () => {
    const { add, cart, alert } = start({ inventory: 3 });
    add(2);
    add(2);
    expect(alert).toHaveBeenCalledOnce();
    expect(cart()).toEqual(['2 × 10']);
  });

  it("brings no default of the category's other groups along", () => {
    const { add, cart } = start(
      { mgroupIds: [20] },
      {
        settings: { preselectItem: true },
        categories: [{ id: 1, groupIds: [10, 30], igMode: 'single', published: true }],
        groups: [cheese, { id: 30, defaultId: 31, items: [{ id: 31, name: 'Soup', price: 5 }] }],
      },
    );
    add();
    expect(cart()).toEqual(['1 × 10']);
  });
});

describe('gift vouchers', () => {
  const card = { name: 'Roses', images: { giftCardDesign: { url: 'roses.png' } } };
  const egiftFields = [
    { name: 'email', input: 'email', required: true },
    { name: 'phone', input: 'phone' },
    { name: 'message', input: 'textarea' },
  ];

  function startShop(item: Json = {}, mode = 'web') {
    const started = start({ type: 'coupon', ...item }, {}, mode);
    Element.prototype.scrollIntoView = () => undefined;
    Object.assign(TestBed.inject(AppContext), {
      store: { features: ['coupon-customize-recipient'], couponTemplates: [card] },
      form: { egiftFields, countryCode: '+65' },
    });
    const open = async (input?: Json) => {
      const shown = started.show(input);
      for (const block of await shown.fixture.getDeferBlocks()) await block.render(DeferBlockState.Complete);
      const fill = (values: Record<string, string>) => {
        for (const [name, value] of Object.entries(values))
          shown.type(shown.all(`[id^=egift-${name}]`)[0], value);
      };
      const press = (text: string) => {
        vi.useFakeTimers({ toFake: ['setTimeout'] });
        shown.click(shown.all('button').find(({ textContent }) => textContent.includes(text)));
        vi.runOnlyPendingTimers();
        vi.useRealTimers();
      };
      return { ...shown, fill, press };
    };
    return { ...started, open, records: () => started.lines().map(({ items }) => items[0].custom) };
  }

  it.each([
    [{ from: '   ' }, 0],
    [{ from: 'Ann 🎁' }, 0],
    [{ email: '' }, 0],
    [{ email: 'bob@mail' }, 0],
    [{ phone: '123' }, 0],
    [{ message: '  ' }, 0],
    [{ phone: '' }, 1],
    [{ phone: '81234567' }, 1],
  ])('with %o make %i line(s)', async (values, count) => {
    const { open, lines } = startShop();
    const { dialog, fill } = await open();
    fill({ from: 'Ann', email: 'bob@mail.example', phone: '1' });
    fill({ phone: '', ...values });
    dialog.addToCartClicked();
    expect(lines()).toHaveLength(count);
  });

  it('follow their recipients when one is removed', async () => {
    const { open, records } = startShop();
    const { dialog, all, click, fill, press } = await open();
    fill({ from: 'Ann', email: 'a@mail.example' });
    press('add-another-recipient');
    fill({ email: 'b@mail.example' });
    press('add-another-recipient');
    fill({ email: 'c@mail.example', phone: '81234567', message: 'Hi' });
    click(all('[aria-label=Roses]')[0]);
    press('recipient 2');
    press('remove-recipient');
    dialog.addToCartClicked();
    const common = { messageType: 'email,sms', fromName: 'Ann', isEgiftFlow: true };
    expect(records()).toStrictEqual([
      { ...common, recipient: { email: 'a@mail.example', phone: null, countryCode: '+65' } },
      {
        ...common,
        message: ['Hi'],
        selectedEgiftCard: card,
        giftCardDesignUrl: 'roses.png',
        recipient: { email: 'c@mail.example', phone: '81234567', countryCode: '+65' },
      },
    ]);
  });

  it('are one again, from the same sender, after "Remove All"', async () => {
    const { open, records } = startShop();
    const { dialog, fill, press } = await open();
    fill({ from: 'Ann', email: 'a@mail.example', message: 'Hi' });
    press('add-another-recipient');
    press('remove-all');
    fill({ email: 'z@mail.example' });
    dialog.addToCartClicked();
    expect(records()).toMatchObject([{ fromName: 'Ann', recipient: { email: 'z@mail.example' } }]);
    expect(records()[0]).not.toHaveProperty('message');
  });

  it.each([
    ['as the last in stock', 1, ['b@mail.example']],
    ['and joined by another', 9, ['b@mail.example', 'c@mail.example']],
  ])('are edited in place, %s', async (_, inventory, expected) => {
    const { open, lines, records } = startShop({ inventory });
    const first = await open();
    first.fill({ from: 'Ann', email: 'a@mail.example', message: 'Hi' });
    first.dialog.addToCartClicked();

    const { dialog, all, fill, press } = await open({ editOi: lines()[0], custom: records()[0] });
    fill({ email: 'b@mail.example' });
    press('add-another-recipient');
    if (all('[aria-expanded]').length > 1) fill({ email: 'c@mail.example' });
    dialog.addToCartClicked();
    expect(records().map((record) => record?.recipient?.email)).toEqual(expected);
    expect(records()[0]).toMatchObject({ fromName: 'Ann', message: ['Hi'] });
  });

  it('with modifiers go to their recipients too', async () => {
    const { open, records, cart, confirmCheese } = startShop({ mgroupIds: [20] });
    const { dialog, fill, press } = await open();
    fill({ from: 'Ann', email: 'a@mail.example' });
    press('add-another-recipient');
    fill({ email: 'b@mail.example' });
    dialog.modifierClicked();
    confirmCheese();
    dialog.addToCartClicked();
    expect(cart()).toEqual(['1 × 12', '1 × 12']);
    expect(records().map((record) => record?.recipient?.email)).toEqual(['a@mail.example', 'b@mail.example']);
  });

  it('ask for no recipient outside the web shop', () => {
    const { add, records } = startShop({}, 'takeaway');
    add(2);
    expect(records()).toEqual([undefined, undefined]);
  });
});
