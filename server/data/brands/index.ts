import { ApiError } from '../../http';
import { changed } from '../changes';
import { manila, taipei } from './abroad';
import { appBrands } from './apps';
import { bakery as cornerBakery, bareDocument, noodleHouses, yardStalls } from './bare';
import type { BrandPlan } from './brand-plan';
import { club } from './club';
import { cityChain, hotel, longChain, plainChain } from './directory';
import { forkly, standardDocument } from './forkly';
import { counterClub, passportClub } from './member-homes';
import { bakehouse, foodHall } from './home-pages';
import { cardClub, idClub, mailClub, phoneClub } from './member-programmes';
import { bistro, neighbourhood, townChain } from './locator';
import { noodleBar } from './noodle-bar';
import { olderRewards } from './older-rewards';
import { oneTier } from './one-tier';
import { bakery, canteen, grill } from './outside-programme';
import { paidClub } from './paid-club';
import { teaHouse } from './tea-house';

// prettier-ignore
export const brands: BrandPlan[] = [
  forkly,
  noodleBar,
  teaHouse,
  bakehouse,
  foodHall,
  paidClub,
  club,
  neighbourhood,
  townChain,
  bistro,
  oneTier,
  cardClub,
  mailClub,
  grill,
  bakery,
  canteen,
  idClub,
  phoneClub,
  olderRewards,
  cityChain,
  longChain,
  hotel,
  plainChain,
  manila,
  taipei,
  ...appBrands,
  counterClub,
  passportClub,
  cornerBakery,
  noodleHouses,
  yardStalls,
];

/** The brand of the edition, and of everything that names no other. */
export const BRAND_ID = forkly.id;

export function brandPlan(id: unknown): BrandPlan | undefined {
  return brands.find((plan) => plan.id === Number(id));
}

export function brandOfGroup(groupId: unknown): BrandPlan | undefined {
  return brands.find((plan) => (plan.groupId ?? plan.id) === Number(groupId));
}

/** What the app gets at its start, by request or from the page that serves it. */
export function brandDocument(id: unknown = BRAND_ID): ReturnType<typeof standardDocument> {
  const plan = brandPlan(id);
  if (!plan) throw new ApiError(404, 'UNKNOWN_BRAND', 'This brand does not exist.');
  if (plan.isBare) return bareDocument(plan) as never;
  const { brand = {}, settings = {}, context = {}, page } = plan;
  const group = { colors: brand['colors'] ?? {}, images: brand['images'] ?? {} };
  return changed(
    standardDocument(plan),
    { context: { group, brand, config: { data: settings } } },
    { context },
    page,
  );
}

export function findBrand(id: unknown = BRAND_ID) {
  return brandDocument(id).context.brand;
}
