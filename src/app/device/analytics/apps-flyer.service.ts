import { Injectable } from '@angular/core';
import { pageGlobal } from '../../model/page-global';
import { withPlugin } from '../native/shell-plugins';

interface AttributedMember {
  id?: number | string;
  email?: string;
  phone?: string;
}

/** Tells the install attribution who uses the app. */
@Injectable({ providedIn: 'root' })
export class AppsFlyerService {
  setMember(member?: AttributedMember | null): void {
    if (!member) return;
    const customer = {
      customerUserId: member.id,
      currency: pageGlobal().context?.currency,
      language: navigator.language,
      email: member.email,
      phone: member.phone,
    };
    withPlugin('AppsFlyer', (attribution) => attribution.setCustomer(customer)).catch((error: unknown) =>
      console.warn('Cannot tell the install attribution', error),
    );
  }
}
