import dayjs from 'dayjs';
import type { CrmRecord } from '../../core/context/app-context';
import type { GroupTag, Member, Membership } from '../../model/member/member';
import { ownDateText } from '../../ui/formatters/date-text';

export interface PointEntry {
  type?: string;
  balance?: number;
  expire?: number | string;
}

interface RegistrationField {
  name: string;
  input?: string;
}

export type MemberDetail = RegistrationField & { data: string };

const notListed = ['firstName', 'lastName', 'marketing', 'workingDistrict', 'livingDistrict', 'birthdate'];

/** The money that earns one point. */
export function getMoneyToPointRatio(
  membership: Membership | null,
  crm: Pick<CrmRecord, 'features' | 'pointRatio'> | undefined,
): number | null {
  const ofTier = crm?.features?.includes('member-tier-policy')
    ? membership?.memberTierPolicy?.pointRatio
    : null;
  return ofTier ?? membership?.pointRatio ?? crm?.pointRatio ?? null;
}

/** The two usable entries that expire first. */
export function nextToExpire(entries: readonly PointEntry[]): PointEntry[] {
  const end = ({ expire }: PointEntry) => (expire ? dayjs(expire).valueOf() : Number.MAX_SAFE_INTEGER);
  return entries
    .filter(({ type }) => type === 'usable')
    .sort((a, b) => end(a) - end(b))
    .slice(0, 2);
}

/** What the member gave when registering. */
export function processMemberDetailsToDisplay(
  fields: readonly RegistrationField[],
  member: Member | null,
  membership: Membership | null,
  language = 'en',
): MemberDetail[] {
  const own: Record<string, unknown> = { ...member };
  const extra = own['extra'] as Record<string, unknown> | undefined;
  return fields.flatMap((field) => {
    const value = (own[field.name] ?? membership?.[field.name] ?? extra?.[field.name]) as string | undefined;
    if (!value || notListed.includes(field.name)) return [];
    if (field.input === 'phone') return { ...field, data: `${member?.countryCode ?? ''} ${value}` };
    // Some backends keep what the member has typed.
    const date = field.input === 'date' && ownDateText(value, 'M/d/yyyy', language);
    return { ...field, data: date || String(value) };
  });
}

/** The first member group that the membership still belongs to. */
export function findGroupTag(membership: Membership | undefined): GroupTag | undefined {
  const tags = membership?.memberTags;
  const tag = tags?.find(
    ({ parent, expire }) =>
      parent?.tagGroupIds?.length && parent.type === 'membership' && (!expire || expire >= Date.now()),
  );
  return tag && { ...tag.parent, expire: tag.expire };
}
