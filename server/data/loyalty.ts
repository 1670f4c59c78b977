import type { Member, Membership } from './member';

export const DAY = 86_400_000;

export const inDays = (days: number) => Date.now() + days * DAY;

export interface Activity {
  type: 'earn' | 'order' | 'redeem' | 'rollback';
  create: number;
  order?: { type: string };
  store?: { name: string };
  reward?: { name: string };
  amount?: number;
  points?: number;
  usedPoints?: number;
  /** Of a redemption: the same once more spends nothing. */
  uuid?: string;
}

/** What the two Gold members have beside their points. */
export const goldMembership = () => ({
  tierPoints: 1480,
  expire: inDays(304),
  points: 120,
  pointsExpire: inDays(30),
  referralCode: 'MEILIN88',
  memberTags: [
    {
      expire: inDays(90),
      parent: { type: 'membership', tagGroupIds: [1], name: 'Staff friends', bgColor: '#fde7b0' },
    },
  ],
});

function firstActivity(): Activity[] {
  const [marina, orchard] = [{ name: 'Forkly Marina' }, { name: 'Forkly Orchard' }];
  const [now, tea] = [Date.now(), { name: 'Green tea' }];
  return [
    { type: 'order', create: now, order: { type: 'takeaway' }, store: marina, amount: 32.4, points: 32 },
    { type: 'redeem', create: now, store: marina, reward: tea, amount: 3.5, usedPoints: 100 },
    { type: 'earn', create: now, store: orchard, amount: 18, points: 18 },
    {
      type: 'order',
      create: inDays(-33),
      order: { type: 'delivery' },
      store: orchard,
      amount: 54,
      points: 54,
    },
    { type: 'rollback', create: inDays(-35), store: marina, amount: 12, points: 12 },
    { type: 'earn', create: inDays(-40), reward: { name: 'Welcome points' }, amount: 0, points: 200 },
  ];
}

/** By member id. */
const activities = new Map<string, Activity[]>();

/** The list itself, the newest first: what is put in front shows in every later answer. */
export function activityOf({ id, membership }: Member): Activity[] {
  const list = activities.get(id) ?? (membership?.['referralCode'] ? firstActivity() : []);
  activities.set(id, list);
  return list;
}

export function forgetActivity({ id }: Member): void {
  activities.delete(id);
}

/** `points` of them expire first, on `pointsExpire`, and are spent first; then it is the others' turn. */
export function changePoints(membership: Membership, change: number): void {
  const usablePoints = Math.max(0, Number(membership['usablePoints'] ?? 0) + change);
  const points = Math.max(0, Number(membership['points'] ?? 0) + Math.min(0, change));
  Object.assign(membership, { usablePoints, points: points || usablePoints });
  if (!points) membership['pointsExpire'] = usablePoints ? inDays(200) : undefined;
}

/** The usable points by the day on which they expire. */
export function pointBatchesOf({ membership }: Member) {
  const soon = Number(membership?.['points'] ?? 0);
  const late = Number(membership?.['usablePoints'] ?? 0) - soon;
  return [
    { type: 'usable', balance: late, expire: inDays(200) },
    { type: 'usable', balance: soon, expire: membership?.['pointsExpire'] },
    { type: 'expired', balance: 25, expire: inDays(-60) },
  ].filter(({ balance }) => balance > 0);
}
