import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { startCore } from '../../../../testing/core';
import { phoneGroupValidator } from '../../../model/forms/member-validators';
import { PhoneFieldComponent } from './phone-field.component';

function open(countryCode = '+65') {
  startCore({ groupId: 1, brandId: 10, form: { countryCodes: [{ code: '+65' }, { code: '+81' }] } });
  const group = new FormGroup(
    { countryCode: new FormControl(countryCode), phone: new FormControl('') },
    phoneGroupValidator([]),
  );
  const fixture = TestBed.createComponent(PhoneFieldComponent);
  fixture.componentRef.setInput('group', group);
  fixture.componentRef.setInput('label', 'Phone');
  fixture.detectChanges();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  const type = (text: string) => {
    field.value = text;
    for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
  };
  return { fixture, group, field, type };
}

it.each([
  ['81234599', '+65', '81234599'],
  [' 8123 4599 ', '+65', '81234599'],
  ['8123-4599', '+65', '81234599'],
  ['+65 8123 4599', '+65', '81234599'],
  ['(+65) 8123–4599', '+65', '81234599'],
  ['\u202a+65\u00a08123\u00a04599\u202c', '+65', '81234599'],
  ['＋６５　８１２３　４５９９', '+65', '81234599'],
  ['090ー1234ー5678', '+81', '09012345678'],
  ['+81 (0)90-1234-5678', '+81', '09012345678'],
  ['8123 4599 ext. 2', '+65', null],
  ['8123 4599-2', '+65', null],
  ['812E 4599', '+65', null],
  ['++65 8123 4599', '+65', null],
  ['+65 +65 8123 4599', '+65', null],
  ['+852 9123 4567', '+65', null],
  ['65 8123 4599', '+65', null],
])('takes "%s" beside %s for %s', (typed, countryCode, phone) => {
  const { group, field, type } = open(countryCode);
  type(typed);
  expect(group.valid).toBe(phone !== null);
  if (phone) expect([group.value.phone, field.value]).toEqual([phone, phone]);
});

it.each(['+81 90-1234-5678', '0081 90 1234 5678'])('chooses the country of %s', async (typed) => {
  const { fixture, group, field, type } = open();
  type(typed);
  fixture.detectChanges();
  await fixture.whenStable();
  expect([group.valid, group.value, field.value]).toEqual([
    true,
    { countryCode: '+81', phone: '9012345678' },
    '9012345678',
  ]);
});

it('shows the calling code of a member from elsewhere, who can also come back to it', async () => {
  const { fixture, group } = open('+44');
  await fixture.whenStable();
  const select = fixture.nativeElement.querySelector('mat-select') as HTMLElement;
  expect(select.textContent).toContain('+44');
  group.controls.countryCode.setValue('+65');
  fixture.detectChanges();
  select.click();
  await fixture.whenStable();
  const offered = [...document.querySelectorAll('mat-option')].map((option) => option.textContent.trim());
  expect(offered).toEqual(['+65', '+81', '+44']);
});
