import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { MemberContextManager } from '../../core/member/member-context-manager';
import type { Member } from '../../model/member/member';
import SettingsContactFormComponent from './settings-contact-form.component';

it('takes the calling code of a member who signs in on the page, with the number', async () => {
  const contactUsFields = [{ name: 'phone', input: 'phone' }];
  const countryCodes = [{ code: '+65' }, { code: '+44' }];
  startCore({ groupId: 1, brandId: 10, form: { countryCode: '+65', countryCodes, contactUsFields } });
  const fixture = TestBed.createComponent(SettingsContactFormComponent);
  const manager = TestBed.inject(MemberContextManager);
  manager.setMemberData({ id: 7, sessionId: 's', countryCode: '+44', phone: '7400123456' } as Member);
  expect(fixture.componentInstance['contactForm'].value).toEqual({ countryCode: '+44', phone: '7400123456' });
});
