import { ApiError } from '../http';
import { picture } from '../pictures';
import { brandPlan, findBrand } from './brands';
import { yardStalls } from './brands/bare';
import { opensLater, type Openings } from './opening-hours';
import { place } from './place';
import { copyStore, findStore, withoutMenu } from './stores';
import { texts, type Texts } from './texts';

interface CourtPlan {
  id: number;
  /** Forkly, unless given. */
  brandId?: number;
  name: Texts;
  storeIds: number[];
  openings?: Openings;
  closedMessage?: Texts;
  /** Unless given, waiting times follow the number of orders. */
  features?: string[];
  /** The side menu leads to the list of stalls. */
  stallMenu?: boolean;
}

const plans: CourtPlan[] = [
  { id: 50, name: ['Lau Pa Sat Corner', '老巴剎美食角', 'ラオパサ・コーナー'], storeIds: [201, 202, 203] },
  {
    id: 51,
    name: ['Riverside Hawkers', '河畔小販中心', 'リバーサイド・ホーカー'],
    storeIds: [201],
    closedMessage: [
      'The hall gets a new roof. We are back after the holidays.',
      '大堂正更換屋頂，假期後與您再見。',
      '屋根の改修中です。休暇明けに再開します。',
    ],
  },
  {
    id: 52,
    name: ['Midnight Market', '午夜市集', 'ミッドナイトマーケット'],
    storeIds: [202],
    openings: opensLater(),
  },
  {
    id: 53,
    name: ['Harbour Food Hall', '海港美食廣場', 'ハーバー・フードホール'],
    storeIds: [706, 707, 708],
    stallMenu: true,
  },
  {
    id: 54,
    name: ['Garden Food Hall', '花園美食廣場', 'ガーデン・フードホール'],
    storeIds: [706, 707, 708],
    features: ['login'],
  },
  {
    id: 58,
    name: ['Banquet Arcade', '盛宴美食街', 'バンケット・アーケード'],
    storeIds: [330, 101, 201, 310],
  },
  { id: 57, brandId: yardStalls.id, name: yardStalls.name, storeIds: [770, 771] },
];

export function ownerOfCourt(id: unknown): number | undefined {
  return plans.find((plan) => plan.id === Number(id))?.brandId;
}

export function hasStallMenu(id: unknown): boolean {
  return plans.some((plan) => plan.id === Number(id) && plan.stallMenu);
}

/** With copies of its stalls. */
export function copyCourt(like: unknown) {
  const { id } = findCourt(like);
  const plan = plans.find((candidate) => candidate.id === id)!;
  const copy = {
    ...plan,
    id: 90_000 + plans.length,
    storeIds: plan.storeIds.map((storeId) => copyStore(storeId).id),
  };
  plans.push(copy);
  return findCourt(copy.id);
}

export function findCourt(id: unknown) {
  const plan = plans.find((candidate) => candidate.id === Number(id));
  if (!plan) throw new ApiError(404, 'UNKNOWN_COURT', 'This food court does not exist.');
  const { name, storeIds, openings = { always: true }, closedMessage } = plan;
  const brand = findBrand(plan.brandId);
  const stores = storeIds.map((storeId) => withoutMenu(findStore(storeId)));
  const court = {
    id: plan.id,
    groupId: brand.groupId,
    ...texts('name', name),
    ...place,
    languages: brand.languages,
    modes: ['takeaway', 'dinein'],
    features: plan.features ?? ['login', 'dynamic-waiting-time'],
    colors: brand.colors,
    images: { default: picture('🍢🥟🍧', 'f7e1d3', 'wide'), logo: picture('🍢', 'f7e1d3') },
    openings,
    closed: !!closedMessage,
    ...(closedMessage && texts('closedMessage', closedMessage)),
    // A court's discounts name the stall whose items they unlock.
    discounts: storeIds.flatMap((storeId) =>
      findStore(storeId).menu.discounts.map((discount) => ({
        ...discount,
        benefits: discount.benefits.map((benefit) => ({ ...benefit, possibleStoreIds: [storeId] })),
      })),
    ),
    stores,
  };
  const bare = { id: plan.id, groupId: brand.groupId, ...texts('name', name), stores };
  return brandPlan(plan.brandId)?.isBare ? { ...court, toJSON: () => bare } : court;
}
