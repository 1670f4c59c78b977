import type { Member } from './member';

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

/** The usable points by the day on which they expire. Those that expire first are spent first. */
export function pointBatchesOf({ membership }: Member) {
  const usable = Number(membership?.['usablePoints'] ?? 0);
  const late = Math.min(usable, 360);
  return [
    { type: 'usable', balance: late, expire: inDays(200) },
    { type: 'usable', balance: usable - late, expire: membership?.['pointsExpire'] ?? inDays(30) },
    { type: 'expired', balance: 25, expire: inDays(-60) },
  ].filter(({ balance }) => balance > 0);
}
