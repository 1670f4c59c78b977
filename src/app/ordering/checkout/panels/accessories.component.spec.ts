import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { DialogService } from '../../../core/dialog/dialog.service';
import { InventoryManager } from '../../../engine/menu/inventory-manager';
import type { Json } from '../../../model/data';
import { AccessoriesComponent } from './accessories.component';

/** A panel of the items 200 and 201. */
async function show(group: Json, stock: Record<number, number> = {}, ordered: number[] = []) {
  vi.useFakeTimers();
  const { store, orderManager } = enterStore([{ price: 10 }], {
    config: { accessoriesPanelDefaultExpand: true },
    accessories: [{ id: 2, type: 'accessory', groupIds: [20], published: true }],
    groups: [{ id: 20, min: 0, items: [200, 201].map((id) => ({ id, price: 0.5 })), ...group }],
  });
  vi.spyOn(TestBed.inject(InventoryManager), 'getInv').mockImplementation((item) => stock[item.id] ?? -1);
  const alert = vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
  ordered.forEach((id) => orderManager.addSingleItemById(id));

  const calculate = vi.fn();
  const fixture = TestBed.createComponent(AccessoriesComponent, {
    bindings: [
      inputBinding('accessoriesCategory', () => store.menu!.accessories![0]),
      outputBinding('changedTriggerCalculateOrder', calculate),
    ],
  });
  fixture.detectChanges();
  await vi.advanceTimersByTimeAsync(0);
  const panel = fixture.nativeElement as HTMLElement;
  const tap = (control: 'box' | 'minus' | 'plus', row: number) => {
    fixture.detectChanges();
    const selector = control === 'box' ? 'input' : `[aria-label="global.stepper.${control}"]`;
    panel.querySelectorAll<HTMLElement>(selector)[row].click();
  };
  const counts = () => [200, 201].map((id) => orderManager.getQuantity({ id }));
  /** After a step back from the checkout. */
  const showAgain = () => {
    const next = TestBed.createComponent(AccessoriesComponent, {
      bindings: [inputBinding('accessoriesCategory', () => store.menu!.accessories![0])],
    });
    next.detectChanges();
    return vi.advanceTimersByTimeAsync(0);
  };
  return { fixture, tap, counts, calculate, alert, showAgain };
}

describe('an accessories panel', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['comes into the order', {}, [], 1, 1],
    ['is not added twice', {}, [200], 1, 0],
    ['stays out when it is sold out', { 200: 0 }, [], 0, 0],
  ])('has a default item that %s', async (_, stock, ordered, count, calculations) => {
    const { counts, calculate } = await show({ max: 1, defaultId: 200 }, stock, ordered);
    vi.advanceTimersByTime(1000);
    expect(counts()).toEqual([count, 0]);
    expect(calculate).toHaveBeenCalledTimes(calculations);
  });

  it('leaves a default item out that the guest has taken out', async () => {
    const { tap, counts, showAgain } = await show({ max: 1, defaultId: 200 });
    tap('box', 0);
    await showAgain();
    expect(counts()).toEqual([0, 0]);
  });

  it.each([
    [1, ['box', 'box']],
    [3, ['minus', 'plus', 'minus']],
  ] as const)('lets a sold-out item leave the order, but not come back (max %i)', async (max, taps) => {
    const { tap, counts } = await show({ max }, { 200: 0 }, [200, 200]);
    taps.forEach((control) => tap(control, 0));
    expect(counts()).toEqual([0, 0]);
  });

  it.each([
    ['the maximum of the whole group', 3, {}, [2, 1], 0],
    ['the stock', 3, { 200: 1 }, [1, 2], 1],
    ['nothing where the maximum is 0', 0, {}, [2, 2], 0],
  ])('counts up to %s', async (_, max, stock, expected, alerts) => {
    const { tap, counts, alert } = await show({ max }, stock);
    [0, 0, 1, 1].forEach((row) => tap('plus', row));
    expect(counts()).toEqual(expected);
    expect(alert).toHaveBeenCalledTimes(alerts);
  });

  it('asks for one calculation a second after the last tap, and for none once it is gone', async () => {
    const { tap, calculate, fixture } = await show({ max: 9 });
    for (const control of ['plus', 'plus', 'minus'] as const) {
      tap(control, 0);
      vi.advanceTimersByTime(999);
    }
    expect(calculate).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    tap('plus', 1);
    fixture.destroy();
    vi.advanceTimersByTime(1000);
    expect(calculate).toHaveBeenCalledOnce();
  });
});
