import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../../testing/login-visit';
import type { Member } from '../../../model/member/member';
import FillProfilePageComponent from './fill-profile-page.component';

it('opens a proven phone again when the profile is refused with it', async () => {
  const form = { countryCode: '+65', regFields: [{ name: 'phone', input: 'phone', editable: true }] };
  const { members, answer, refuse } = await startLoginVisit({}, { form });
  members.setMember({ id: 7, sessionId: 'member', countryCode: '+65', phone: '91234567' } as Member);
  const page = TestBed.createComponent(FillProfilePageComponent).componentInstance;
  const [profile, codeStep] = [page['profile'], page['codeStep']];
  const { phone } = profile.group.controls;
  phone.setValue('81234567');
  codeStep.getOtp();
  answer('smsverify');
  codeStep.verificationCode.setValue('123456');
  codeStep.handleVerifyCodeInput();
  answer('smsverify');
  expect(phone.enabled).toBe(false);
  page['submit']();
  refuse('menu/member', 400);
  expect([phone.enabled, codeStep.canAsk]).toEqual([true, true]);
});
