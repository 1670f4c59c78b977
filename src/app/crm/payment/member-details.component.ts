import { Component, input } from '@angular/core';
import type { Member, Membership } from '../../model/member/member';

@Component({
  selector: 'app-member-details',
  host: { class: 'block rounded-md bg-page p-4' },
  template: `
    @if (member(); as member) {
      <h3 class="font-semibold">{{ member.name }}</h3>
      <p class="text-sm text-ink-soft">{{ member.countryCode }} {{ member.phone }}</p>
      <p class="text-sm wrap-anywhere text-ink-soft">{{ member.email }}</p>
    }
  `,
})
export class MemberDetailsComponent {
  readonly member = input<Member | null>();
  readonly membership = input<Membership | null>();
}
