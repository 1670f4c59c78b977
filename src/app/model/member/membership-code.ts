import type { Member, Membership } from './member';

/** What the counter types in when the member's QR code can't be scanned. */
export function membershipCode(member: Member | null, membership: Membership | null): string {
  if (member?.cardNo) return member.cardNo;
  return membership ? String(membership['backendId'] || membership['id'] || member?.id || '') : '';
}
