import { forgetActivity, goldMembership, inDays } from './loyalty';
import type { Membership, Member } from './member';
import { stampCards } from './stamp-cards';
import { tierFields } from './tiers';

export interface Account {
  /** The record itself: what is changed here shows in every later answer. */
  member: Member;
  password?: string;
  /** The demo account that this one is, or is a copy of. */
  seed?: string;
}

export interface Contact {
  email?: string;
  countryCode?: string;
  phone?: string;
}

export const PASSWORD = 'Demo1234!';
export const ONE_TIME_CODE = '123456';

const tier = (name: string, usablePoints: number, more: object = {}) => ({
  tier: name,
  membership: { status: 'active', ...tierFields(name), usablePoints, tierPoints: usablePoints, ...more },
});
const credit = (balance: number) => ({
  ecredit: { balance, currency: 'SGD', currencySign: '$', smallestCurrencyUnit: 2 },
});
const person = (firstName: string, lastName: string, phone?: string) => ({
  firstName,
  lastName,
  name: `${firstName} ${lastName}`,
  ...(phone && { countryCode: '+65', phone }),
});

/** By the name before the "@" of their address. */
const seeds: Record<string, { membership?: object; [field: string]: unknown }> = {
  meilin: {
    ...person('Mei Lin', 'Tan', '81234567'),
    cardNo: 'FK007001',
    ...tier('Gold', 480, { ...goldMembership(), stampCards: stampCards(), marketing: false }),
    ...credit(2500),
  },
  limited: {
    ...person('Lina', 'Koh'),
    ...tier('Gold', 480, { ...goldMembership(), stampCards: stampCards() }),
    ...credit(2500),
    flow: 'login,fillprofile',
  },
  pending: { ...person('Priya', 'Nair', '81230001'), flow: 'verify' },
  lapsed: person('Laura', 'Sim', '81230002'),
  expired: {
    ...person('Ethan', 'Goh', '81230003'),
    ...tier('Silver', 40, { status: 'expired', tierPoints: 420, expire: inDays(-12) }),
    ...credit(0),
  },
  unpaid: { ...person('Umar', 'Aziz', '81230004'), ...tier('Basic', 0, { status: 'pending' }), ...credit(0) },
};

/** By member id. */
const accounts = new Map<string, Account>();
/** The member ids of the demo accounts and their copies, by the part of the address before the "@". */
const planted = new Map<string, string>();
let lastId = 7000;

const cardOf = (memberId: string) => ({ id: String(Number(memberId) - 2000), qrcode: `MEMBER-${memberId}` });

export function addAccount(fields: object, password?: string, id = String(++lastId)): Account {
  const member: Member = { guest: false, method: 'email', flow: 'login', ...fields, id, backendId: id };
  if (member.membership) Object.assign(member.membership, cardOf(id));
  const account = { member, password };
  accounts.set(id, account);
  return account;
}

/** Makes a demo account, or with `copy` one of its copies, on first use. */
function plant(seed: string, copy?: string): Account | undefined {
  if (!Object.hasOwn(seeds, seed)) return undefined;
  const name = copy ? `${seed}+${copy}` : seed;
  const id = planted.get(name);
  if (id) return accounts.get(id);
  const account = addAccount({ ...structuredClone(seeds[seed]), email: `${name}@forkly.example` }, PASSWORD);
  planted.set(name, account.member.id);
  return Object.assign(account, { seed });
}

for (const seed of Object.keys(seeds)) plant(seed);

/** An account of the table starts anew, so that the printed links keep working. A copy stays deleted. */
export function removeAccount({ member, seed }: Account): void {
  const { id } = member;
  accounts.delete(id);
  forgetActivity(member);
  if (!seed || planted.get(seed) !== id) return;
  const fields = { ...structuredClone(seeds[seed]), email: `${seed}@forkly.example` };
  addAccount(fields, PASSWORD, id).seed = seed;
}

export function accountOf(memberId: string): Account | undefined {
  return accounts.get(memberId);
}

/** "demo" is Mei Lin and "demo-limited" the account `limited`; ".<anything>" after a token names a copy. */
export function accountOfToken(token: string): Account | undefined {
  const match = /^demo(?:-([a-z]+))?(?:\.([\w-]+))?$/.exec(token);
  return match ? plant(match[1] ?? 'meilin', match[2]?.toLowerCase()) : undefined;
}

/** By the e-mail address when one is given, else by the phone. Copies share their phone with the original, which is found. */
export function findAccount({ email, countryCode, phone }: Contact): Account | undefined {
  const address = email?.trim().toLowerCase();
  const [, seed, copy] = /^([a-z]+)\+([\w-]+)@forkly\.example$/.exec(address ?? '') ?? [];
  if (seed) plant(seed, copy);
  const matches = ({ member }: Account) =>
    address
      ? member.email?.toLowerCase() === address
      : !!phone && member.phone === phone && (!countryCode || member.countryCode === countryCode);
  return [...accounts.values()].find(matches);
}

/** A member who has a membership keeps it. */
export function join(member: Member): Membership {
  if (member.membership) return member.membership;
  const { membership, ...fields } = tier('Basic', 0);
  Object.assign(member, credit(0), fields);
  return (member.membership = { ...membership, ...cardOf(member.id) });
}
