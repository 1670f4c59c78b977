import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { showDialog } from '../../../../testing/show-dialog';
import { DialogService } from '../../../core/dialog/dialog.service';
import type { AuxInput } from '../../../core/routing/modal-stack';
import { RoutingService } from '../../../core/routing/routing.service';
import { CartService } from '../../../engine/cart/cart.service';
import { UnlockCategoryHandlerService } from '../../../engine/flow/unlock-category-handler.service';
import { UnlockItemHandlerService } from '../../../engine/flow/unlock-item-handler.service';
import type { Json } from '../../../model/data';
import UnlockCategoryDialogComponent from './unlock-category-dialog.component';
import UnlockItemDialogComponent from './unlock-item-dialog.component';

function start(items: Json[], menu: Json) {
  const { orderManager } = enterStore(items, menu);
  const dialogs = TestBed.inject(DialogService);
  const routing = TestBed.inject(RoutingService);
  const opened: { path: string; input: AuxInput; answer?: (result: unknown) => void }[] = [];
  vi.spyOn(dialogs, 'openAux').mockImplementation((path, input = {}, _extras, answer) => {
    opened.push({ path, input, answer });
  });
  vi.spyOn(dialogs, 'showAlert').mockImplementation((_title, _text, answer) => void answer?.('confirm'));
  vi.spyOn(routing, 'isAux').mockReturnValue(true);
  const close = vi.spyOn(routing, 'navigateCloseModal').mockReturnValue();
  const recalculate = vi.fn();
  TestBed.inject(CartService).calculateOrder_checkoutPageCallback = recalculate;
  const lines = () =>
    orderManager.order!.orderitems.map((line) => [line.items[0].id, line.quantity, line.discountId]);
  return { orderManager, opened, close, recalculate, lines, routing };
}

describe('unlocked categories', () => {
  function offer(config: Json = {}, settings: Json = {}) {
    const started = start([{ price: 4 }], {
      config,
      settings: { quickAlacarte: true, ...settings },
      unlocks: [50, 51].map((id) => ({ id, type: 'unlock', groupIds: [10] })),
      discounts: [{ id: 1, conditions: [{ type: 'code' }], benefits: [{ type: 'unlock', code: 'all' }] }],
    });
    started.orderManager.promoCodes = ['EARLIER', 'UNLOCK'];
    /** Opens the dialog, lets the guest act, and hands the answer to the handler. */
    const visit = (act: (shown: ReturnType<typeof showDialog<UnlockCategoryDialogComponent>>) => void) => {
      TestBed.inject(UnlockCategoryHandlerService).editUnlockCategory([1], 7);
      const { input, answer } = started.opened.at(-1)!;
      const shown = showDialog(UnlockCategoryDialogComponent, input);
      act(shown);
      expect(shown.answers).toHaveLength(1);
      answer?.(shown.answers[0]);
    };
    const pick = () =>
      visit(({ all, click, dialog }) => {
        click(all('app-unlock-item-cell button')[0]);
        expect([started.lines(), started.close.mock.calls]).toEqual([[], []]);
        dialog.addToCartClicked();
        dialog.addToCartClicked();
      });
    return { ...started, visit, pick };
  }

  it.each([{}, { alwaysPromptModifier: true }])('reach the order once, under their offer: %j', (settings) => {
    const { pick, lines, orderManager } = offer({}, settings);
    pick();
    expect(lines()).toEqual([[100, 1, '1#7']]);
    expect(orderManager.order?.orderitems[0]).toMatchObject({ categoryType: 'unlock', offerId: 7 });
  });

  it('are calculated again when the last pick is taken back', () => {
    const { pick, visit, lines, recalculate } = offer();
    pick();
    visit(({ all, click, dialog }) => {
      click(all('app-quantity-stepper button')[0]);
      dialog.addToCartClicked();
    });
    expect([lines(), recalculate.mock.calls.length]).toEqual([[], 2]);
  });

  it.each([
    [false, false, ['EARLIER']],
    [true, false, ['EARLIER']],
    [true, true, ['EARLIER', 'UNLOCK']],
  ])('left unconfirmed (several offers: %s, picked before: %s) keep %j', (isMultiOffer, hasPicked, codes) => {
    const { pick, visit, orderManager, recalculate } = offer({ isMultiOffer });
    if (hasPicked) pick();
    visit(({ all, click }) => click(all('.close-btn')[0]));
    expect(orderManager.promoCodes).toEqual(codes);
    expect(recalculate).toHaveBeenCalledOnce();
  });
});

describe('unlocked items', () => {
  it('count as built whichever dialog added them, and one in steps is edited without closing the list', async () => {
    const gift = (id: number, code: string) => ({ id, benefits: [{ type: 'unlockItem', code }] });
    const { opened, routing, lines } = start([{}, { setLayout: 'multi-steps', groupIds: [20] }], {
      groups: [{ id: 20, min: 0, items: [{ id: 200, name: 'Rice' }] }],
      discounts: [gift(1, '100'), gift(2, '101')],
    });
    const [, set] = TestBed.inject(UnlockItemHandlerService).processUnlockItem({
      availableUnlockItemDiscounts: { 1: {}, 2: {} },
    });
    const { all, click, dialog, fixture } = showDialog(UnlockItemDialogComponent, opened[0].input);
    await fixture.whenStable();
    expect(dialog.ableConfirmBtn()).toBe(false);

    const holding = TestBed.inject(CartService).unlockCatOrderManager!;
    holding.addSingleItem(set.category, set.itemGroup!, set.item!);
    const closeAll = vi.spyOn(routing, 'navigateCloseAllModal');
    click(all('app-unlock-item-cell button')[1]);
    expect(opened[1].input['editOi'].items[0].id).toBe(101);
    opened[1].answer?.({});
    expect(closeAll).not.toHaveBeenCalled();

    click(all('footer button')[0]);
    expect(lines()).toEqual([
      [100, 1, '1'],
      [101, 1, '2'],
    ]);
  });
});
