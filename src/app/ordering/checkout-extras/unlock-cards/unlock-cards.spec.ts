import { type Type, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import { UnlockCategoryHandlerService } from '../../../engine/flow/unlock-category-handler.service';
import type { OrderManager } from '../../../engine/order/order-manager';
import { BenefitsUnlockCategoryCardComponent } from './benefits-unlock-category-card.component';
import { BenefitsUnlockItemCardComponent } from './benefits-unlock-item-card.component';
import { PromoCodeUnlockItemCardComponent } from './promo-code-unlock-item-card.component';

const lines = [
  ['Pie', 'unlock', 'promoCode', '7#301'],
  ['Tea', 'unlockItem', 'promoCode', '11'],
  ['Cookie', 'unlock', 'others', '8#5'],
  ['Side', 'unlockItem', 'others', '9'],
  ['Cake', 'unlock', 'reward', '10'],
];

describe('the cards of unlocked items', () => {
  let orderManager: OrderManager;

  function show<T>(card: Type<T>) {
    ({ orderManager } = enterStore(lines.map(([name]) => ({ name }))));
    lines.forEach((_, at) => orderManager.addSingleItemById(100 + at));
    for (const line of orderManager.order!.orderitems) {
      const [, type, unlockDiscountConditionType, discountId] = lines[line.items[0].id - 100];
      const category = { ...line.category, type };
      Object.assign(line, { category, categoryType: type, unlockDiscountConditionType, discountId });
    }
    const conditions = [{ type: 'code', code: 'SWEET' }];
    const discounts = [12, 11, 7].map((id) => ({
      id,
      name: `Gift ${id}`,
      conditions,
      benefits: [{ type: 'unlock' }],
    }));
    Object.assign(orderManager.order!, { promoCode: 'SWEET', discounts });
    orderManager.setPromoCode('SWEET');

    const results = new Subject<void>();
    const bindings =
      card === BenefitsUnlockItemCardComponent ? [inputBinding('calculateSubject', () => results)] : [];
    const fixture = TestBed.createComponent(card, { bindings });
    fixture.detectChanges();
    results.next();
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  }

  it.each<[string, Type<unknown>, string[]]>([
    ['a code', PromoCodeUnlockItemCardComponent, ['Pie', 'Tea']],
    ['single items', BenefitsUnlockItemCardComponent, ['Side', 'Tea']],
    ['categories', BenefitsUnlockCategoryCardComponent, ['Cookie']],
  ])('of %s lists its own lines, and none of a reward', (_, card, names) => {
    expect(
      show(card)
        .textContent.match(/(?<=1x )\w+/g)
        ?.sort(),
    ).toEqual(names);
  });

  it('takes the lines of a removed code out of the order, and no others', () => {
    show(PromoCodeUnlockItemCardComponent).querySelector('button')!.click();
    expect(orderManager.order!.orderitems.map(({ items }) => items[0].name).sort()).toEqual([
      'Cake',
      'Cookie',
      'Side',
    ]);
  });

  it('names what is left to pick of a code, and leads there', () => {
    const [, gift, ...others] = show(PromoCodeUnlockItemCardComponent).querySelectorAll('button.ui-row');
    const edit = vi.spyOn(TestBed.inject(UnlockCategoryHandlerService), 'editUnlockCategory');
    expect([gift.textContent, others]).toEqual([expect.stringContaining('Gift 12'), []]);
    (gift as HTMLElement).click();
    expect(edit).toHaveBeenCalledWith([12]);
  });

  it('opens the choice again for the discounts behind the lines', () => {
    const card = show(BenefitsUnlockCategoryCardComponent);
    const edit = vi.spyOn(TestBed.inject(UnlockCategoryHandlerService), 'editUnlockCategory');
    card.querySelector('button')!.click();
    expect(edit).toHaveBeenCalledWith(['8']);
  });
});
