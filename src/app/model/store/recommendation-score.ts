import type { Category } from '../items/category';
import type { Item } from '../items/item';
import type { Member } from '../member/member';
import { Recommendation } from './store-records';

/** A segment that a guest likes, as the order session reports it. */
export interface Like {
  name: string;
  /** From 0 to 100. */
  intensity?: number;
  /** Share in percent. */
  prop?: number;
}

/** Lists of likes by dimension, and `weights`. */
export type TasteProfile = Record<string, unknown>;

type ScoredLike = Like & { options: number };
export type LikesMap = Map<string, ScoredLike>;

interface Weights {
  rating: number;
  popularity: number;
  auto: number;
  preference: number;
}

const defaultWeights: Weights = { rating: 0.4, popularity: 0.3, auto: 0.3, preference: 0.3 };
const defaultFigure = 2.5;

export function compileLikes(profile: TasteProfile | null | undefined): LikesMap {
  const likes: LikesMap = new Map();
  for (const [dimension, list] of Object.entries(profile ?? {})) {
    if (dimension !== 'weights' && Array.isArray(list)) {
      for (const like of list as Like[]) {
        likes.set(like.name, { ...like, options: list.length });
      }
    }
  }
  return likes;
}

export function shouldFeatured(member: Member | null | undefined, item: Item): boolean {
  if (!item.featuredUsers?.length || !item.featuredRating) {
    return false;
  }
  // Ids up to 10 belong to built-in accounts.
  return member
    ? Number(member.id) > 10 && item.featuredUsers.includes('member')
    : item.featuredUsers.includes('guest');
}

export function calculateScore(
  member: Member | null | undefined,
  profile: TasteProfile | null | undefined,
  item: Item,
  likes: LikesMap,
): Recommendation {
  const weights = getWeights(profile);
  const rating = item.rating || defaultFigure;
  const popularity = item.popularity || defaultFigure;
  const { preference, auto, matched } = matchSegments(item.segments ?? [], likes);

  const reasons = [
    { type: 'preference', value: matched, score: 5 * preference * weights.preference },
    { type: 'rating', value: rating, score: rating * weights.rating },
    { type: 'popularity', value: popularity, score: popularity * weights.popularity },
    { type: 'ai', value: auto, score: auto * weights.auto },
  ];
  const recommendation = new Recommendation();
  recommendation.score = reasons.reduce((sum, reason) => sum + reason.score, 0);
  recommendation.reasons = reasons;
  if (shouldFeatured(member, item)) {
    recommendation.featuredScore = item.featuredRating;
    recommendation.reasons.push({ type: 'featured', value: item.featuredRating, score: item.featuredRating });
  }
  return recommendation;
}

/** Featured records first; for use with a stable sort. */
export function compareRecommendation(a: Recommendation, b: Recommendation): number {
  return a.featuredScore || b.featuredScore
    ? (b.featuredScore ?? 0) - (a.featuredScore ?? 0)
    : (b.score ?? 0) - (a.score ?? 0);
}

export function sortItemsByScore(
  items: readonly Item[],
  member?: Member | null,
  profile?: TasteProfile | null,
): Item[] {
  const likes = compileLikes(profile);
  return items
    .map((item) => ({ item, recommendation: calculateScore(member, profile, item, likes) }))
    .sort((a, b) => compareRecommendation(a.recommendation, b.recommendation))
    .map((entry) => entry.item);
}

/** Orders categories by the average of their best items; a category without items scores 0. */
export function sortCategoriesByScore(
  categories: readonly Category[],
  member?: Member | null,
  profile?: TasteProfile | null,
  top = 5,
): { cats: Category[]; topItems: Item[] } {
  const likes = compileLikes(profile);
  const scored = categories
    .map((category) => {
      const items = (category.groups ?? [])
        .flatMap((group) => group.items ?? [])
        .map((item) => ({ item, score: calculateScore(member, profile, item, likes).score ?? 0 }))
        .sort((a, b) => b.score - a.score);
      const best = items.slice(0, top);
      const score = best.length ? best.reduce((sum, entry) => sum + entry.score, 0) / best.length : 0;
      return { category, score, topItem: best[0]?.score > 0 ? best[0].item : null };
    })
    .sort((a, b) => b.score - a.score);
  return {
    cats: scored.map((entry) => entry.category),
    topItems: scored.flatMap((entry) => entry.topItem ?? []),
  };
}

function getWeights(profile: TasteProfile | null | undefined): Weights {
  const given = (profile?.['weights'] ?? {}) as Partial<Weights>;
  return {
    rating: given.rating || defaultWeights.rating,
    popularity: given.popularity || defaultWeights.popularity,
    auto: given.auto || defaultWeights.auto,
    preference: given.preference || defaultWeights.preference,
  };
}

function matchSegments(
  segments: readonly string[],
  likes: LikesMap,
): { preference: number; auto: number; matched: string[] } {
  const matched: string[] = [];
  let preference = 0;
  let auto = 0;
  for (const segment of segments) {
    const like = likes.get(segment);
    if (!like) {
      continue;
    }
    if (like.intensity) {
      preference += like.intensity / 100;
      matched.push(segment);
    }
    auto += (like.prop || 100 / like.options) / 20;
  }
  return {
    // Several matches count a little more than their average.
    preference: matched.length ? (preference / matched.length) * (1 + (matched.length - 1) / 10) : 0,
    auto: segments.length ? auto / segments.length : 0,
    matched,
  };
}
