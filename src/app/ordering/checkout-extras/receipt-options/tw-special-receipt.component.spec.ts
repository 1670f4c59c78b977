import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { Owners } from '../../../core/events/owners';
import { regexValidator } from './receipt-patterns';
import type { ReceiptOptionField } from '../../../model/forms/form-fields';
import { TwSpecialReceiptComponent } from './tw-special-receipt.component';

describe('regexValidator', () => {
  const named = JSON.stringify({ digits: '^\\d+$', length: '^.{3}$' });

  it.each([
    ['carrier', 'ignored', 'x/AB+12-4', null],
    ['carrier', undefined, '/AB1234', 'invalid-format-carrier'],
    ['taxId', '\\d{8}', '1234567', 'invalid-format-taxId'],
    ['taxId', named, 'a', 'digits'],
    ['taxId', named, '12', 'length'],
    ['taxId', named, '', null],
    ['taxId', 'null', 'any', null],
  ])('judges the %s with %s: "%s"', (name, regex, value, error) => {
    expect(regexValidator(name, regex, { value })).toEqual(error && { [error]: true });
  });
});

describe('TwSpecialReceiptComponent', () => {
  const receiptOptionFields: ReceiptOptionField[] = [
    {
      name: 'donate',
      title: 'Donate',
      input: 'select',
      checked: true,
      options: [{ name: 'a', value: '8801' }],
    },
    { name: 'paper', title: 'Paper', input: 'none' },
    {
      name: 'company',
      title: 'Company',
      input: 'field',
      options: [{ name: 'id', display: 'ID', input: 'text' }],
    },
  ];

  it('writes each choice into the order, and locks only while an entry is missing', () => {
    const { orderManager } = enterStore([], {}, 'takeaway', { form: { receiptOptionFields } });
    const fixture = TestBed.createComponent(TwSpecialReceiptComponent);
    let locked = false;
    fixture.componentInstance.lockButton.subscribe((lock) => (locked = lock));
    const pick = (label: string) => {
      const labels = [...(fixture.nativeElement as HTMLElement).querySelectorAll('label')];
      labels.find(({ textContent }) => textContent.includes(label))!.click();
      fixture.detectChanges();
      const { type, subType, value } = orderManager.order!.receiptOption!;
      return [type, subType, value, locked];
    };
    fixture.detectChanges();
    expect(pick('Donate')).toEqual(['donate', undefined, '8801', false]);
    expect(pick('Company')).toEqual(['company', null, null, false]);
    expect(pick('ID')).toEqual(['company', 'id', '', true]);
    expect(pick('Paper')).toEqual(['paper', null, null, false]);
    expect(pick('Donate')).toEqual(['donate', null, '8801', false]);
  });

  it.each([
    ['text', true],
    ['select', false],
  ] as const)('with a preselected, empty "%s" entry locks at once: %s', async (input, isLocked) => {
    const field = { name: 'carrier', title: 'Carrier', input, checked: true };
    enterStore([], {}, 'takeaway', { form: { receiptOptionFields: [field] } });
    const fixture = TestBed.createComponent(TwSpecialReceiptComponent);
    const locks: boolean[] = [];
    fixture.componentInstance.lockButton.subscribe((lock) => locks.push(lock));
    fixture.detectChanges();
    await fixture.whenStable();
    expect(locks).toEqual(isLocked ? [true] : []);
  });

  it("takes the carrier's number as a phone types it", async () => {
    const field: ReceiptOptionField = { name: 'carrier', title: 'Carrier', input: 'text', checked: true };
    const { orderManager } = enterStore([], {}, 'takeaway', { form: { receiptOptionFields: [field] } });
    const fixture = TestBed.createComponent(TwSpecialReceiptComponent);
    let locked = true;
    fixture.componentInstance.lockButton.subscribe((lock) => (locked = lock));
    fixture.detectChanges();
    await fixture.whenStable();
    const entry = (fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>(
      '#receipt-carrier-entry',
    )!;
    entry.value = ' /ab+1234 ';
    for (const event of ['input', 'change']) entry.dispatchEvent(new Event(event));
    expect([orderManager.order!.receiptOption?.value, entry.value, locked]).toEqual([
      '/AB+1234',
      '/AB+1234',
      false,
    ]);
  });

  it("issues no receipt to the member who has left, and doesn't wait for the rest of their entry", () => {
    const fields: ReceiptOptionField[] = [
      { name: 'paper', title: 'Paper', input: 'none', checked: true },
      { name: 'carrier', title: 'Carrier', input: 'text' },
    ];
    const { orderManager } = enterStore([], {}, 'takeaway', { form: { receiptOptionFields: fields } });
    const fixture = TestBed.createComponent(TwSpecialReceiptComponent);
    let locked = false;
    fixture.componentInstance.lockButton.subscribe((lock) => (locked = lock));
    fixture.detectChanges();
    fixture.componentInstance.clickedOption('carrier', 'text', null);
    fixture.componentInstance.getCurrentField('carrier')!.setValue('/ANA12');
    fixture.componentInstance.onChangeText('carrier');
    expect([orderManager.order!.receiptOption?.value, locked]).toEqual(['/ANA12', true]);
    for (const owner of ['login', 'person'] as const) TestBed.inject(Owners).begin(owner);
    const { type, value } = orderManager.order!.receiptOption!;
    expect([type, value ?? null, locked]).toEqual(['paper', null, false]);
  });
});
