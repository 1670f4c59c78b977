import type { Member } from './member';

/** The programme that rewards doing without cutlery. */
export const GREEN_POINTS = 'sylvo';

/** The record gets its id once the member has completed the programme's sign-up. */
export function isInGreenPoints(member: Pick<Member, 'gm'> | null | undefined): boolean {
  const gm = member?.gm as { id?: unknown; programs?: string[] } | null | undefined;
  return !!gm?.id && !!gm.programs?.includes(GREEN_POINTS);
}
