import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import english from '../../../../../public/assets/i18n/en.json';
import { startServices } from '../../../../testing/enter-store';
import { wordsOf } from '../../../../testing/order-card';
import { ConfirmOrderDialogComponent } from './confirm-order-dialog.component';
import { OutOfStockCartItemAlertDialogComponent } from './out-of-stock-cart-item-alert-dialog.component';
import { PasscodeDialogComponent } from './passcode-dialog.component';

function openDialog(dialog: Type<unknown>, data: object = {}) {
  startServices();
  const translator = TestBed.inject(TranslateService);
  translator.setTranslation('en', english);
  translator.use('en');
  const closed = firstValueFrom(TestBed.inject(MatDialog).open(dialog, { data }).afterClosed());
  TestBed.tick();
  const find = (selector: string) => [
    ...document.querySelectorAll<HTMLElement>(`mat-dialog-container ${selector}`),
  ];
  return {
    read: (selector: string) => find(selector).map(wordsOf),
    answer: (name: string) => {
      find('button')
        .find((button) => (button.getAttribute('aria-label') ?? wordsOf(button)) === name)!
        .click();
      return closed;
    },
  };
}

describe('the dialogs of an order', () => {
  const place = { name: 'Food Hall', location: { full: '1 Market St' } };
  const summary = { store: place, pickupTime: 'ASAP', paymentMethod: 'cash', granTotal: 12.5 };

  it.each([
    [
      { mode: 'catering', court: place },
      'Store Location Food Hall 1 Market St Dining Mode Catering Pickup Time:',
    ],
    [
      { mode: 'delivery', deliveryAddress: { name: 'Home', full: '1 Elm St' } },
      'Delivery Address Home 1 Elm St Dining Mode Delivery Expected Arrival Time:',
    ],
  ])('sums up %j', (data, start) => {
    const { read } = openDialog(ConfirmOrderDialogComponent, { ...summary, ...data });
    expect(read('dl')).toEqual([`${start} ASAP Payment Method Cash Grand Total $ 12.5`]);
  });

  it('names no way to pay when there is nothing to pay', () => {
    const { read } = openDialog(ConfirmOrderDialogComponent, {
      ...summary,
      mode: 'takeaway',
      paymentMethod: '',
    });
    expect(read('dl')).toEqual([expect.stringContaining('Pickup Time: ASAP Grand Total')]);
  });

  it('lists a short item once, and under every line that holds it beside its main item', () => {
    const [oyster, platter, tea] = ['Oyster', 'Platter', 'Tea'].map((name, id) => ({
      id,
      name,
      quantity: 2,
    }));
    const { read } = openDialog(OutOfStockCartItemAlertDialogComponent, {
      data: [
        { oi: { items: [oyster] }, oosItems: [{ item: oyster, stock: 3 }] },
        {
          oi: { items: [platter, oyster] },
          oosItems: [
            { item: platter, stock: 0 },
            { item: oyster, stock: 3 },
          ],
        },
        { oi: { items: [tea] }, oosItems: [{ item: tea, stock: -2 }] },
      ],
    });
    expect(read('ul:first-of-type li')).toEqual(['Oyster inventory left: 3', 'Platter SOLD OUT', 'Tea']);
    expect(read('ul:last-of-type li')).toEqual(['Oyster', 'Platter 2 x Platter 2 x Oyster', 'Tea']);
  });

  it.each<[string, Type<unknown>, unknown]>([
    ['CONFIRM', PasscodeDialogComponent, { action: 'confirm' }],
    ['Close', PasscodeDialogComponent, { action: 'close' }],
    ['Confirm', ConfirmOrderDialogComponent, true],
    ['Close', ConfirmOrderDialogComponent, ''],
    ['Stay', OutOfStockCartItemAlertDialogComponent, { action: 'stay' }],
    ['Edit in Cart', OutOfStockCartItemAlertDialogComponent, { action: 'editCart' }],
  ])('answers "%s" (%#)', async (button, dialog, result) => {
    expect(await openDialog(dialog, { data: [] }).answer(button)).toEqual(result);
  });
});
