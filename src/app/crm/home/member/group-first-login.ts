import type { MemberContext } from '../../../core/context/member-context';
import { loginPath } from '../../../core/routing/login-path';

/** The login that the home pages open: the group's wherever there is one. */
export function groupFirstLogin({
  group,
  groupId,
  brandId,
}: Pick<MemberContext, 'group' | 'groupId' | 'brandId'>): string {
  return loginPath(group ? { groupId } : { brandId });
}
