/*
 * Makes the ads that an app brand shows in its home, news, best-seller and promotion places, and a
 * separate popup. One builder gives an ad its common fields, and appAds spreads links, user groups
 * or a promotion over that result. The store id matters only to the two promotions, whose ids are
 * read from that store's menu. The trigger lists are shared constants, and withSquareSlide relies
 * on that to recognise a slide.
 */
import { type Shape, picture } from '../../pictures';
import { appMenu } from '../app-menu';

const link = (title: string, url: string) => ({ title, url });

function adOf(
  shape: Shape,
  id: number,
  trigger: string[],
  name: string,
  subtitle: string,
  emoji: string,
  ground: string,
) {
  // Segmenter splits by grapheme unless told otherwise, so an emoji made of several code points
  // stays whole where indexing the string would cut it. '🍛🍜🥗' gives '🍛', and an empty string gives
  // ''.
  const first = [...new Intl.Segmenter().segment(emoji)][0]?.segment ?? '';
  // A higher id gets an earlier start: 4001 gives 2026-03-29 and 4014 gives 2026-03-16. The day
  // isn't padded, so the last two digits of an id have to stay at 20 or below.
  return {
    id,
    trigger,
    name,
    subtitle,
    desc: `${subtitle}. Come by and try it in any of our stores, or order ahead in the app.`,
    start: `2026-03-${30 - (id % 100)}`,
    images: {
      default: picture(first, ground),
      thumbnail: picture(first, ground),
      banner: picture(emoji, ground, shape),
    },
  };
}

const banner = ['home-banner', 'app-home-banner'];
const slider = ['app-home-slider'];
const news = ['app-home-news', 'app-home-news-list', 'app-news'];

/** Two or more for every place in the apps. The promotions name a dish and a category of the store. */
export function appAds(storeId: number, shape: Shape = 'banner') {
  const ad = adOf.bind(null, shape);
  // Ad 4010 takes the second item of the first group and ad 4013 the third category, so reordering
  // the menu changes what they promote. If the place is empty, promotionId is undefined while
  // promotionType stays.
  const { categories, groups } = appMenu(storeId);
  return [
    ad(4001, banner, 'Bowls for every day', 'Fresh from the pot', '🍛🍜🥗', 'f6e7cf'),
    ad(4002, banner, 'Something sweet', 'Desserts all afternoon', '🍰🧋🍩', 'f9d9d6'),
    {
      ...ad(4003, slider, 'Rewards are waiting', 'Turn points into treats', '🎁⭐🎉', 'e6dff5'),
      links: { app: link('Rewards', '#rewards') },
    },
    {
      ...ad(4004, slider, 'Noodle week', 'Seven days, seven bowls', '🍜🥢🍤', 'd3e6f5'),
      links: { default: link('Read more', 'https://www.forkly.example/noodle-week') },
    },
    ad(4005, slider, 'Tea time', 'From two to five', '🍵🥞🧋', 'dcefd0'),
    {
      ...ad(4006, news, 'Our new app', 'Order with two taps', '📱✨', 'd3e6f5'),
      links: {
        default: link('Website', 'https://www.forkly.example/app'),
        ios: link('iPhone', 'https://apps.example/ios/forkly'),
        android: link('Android', 'https://apps.example/android/forkly'),
      },
    },
    {
      ...ad(4007, news, 'Meet our cooks', 'The people behind the bowls', '🍳🔥', 'fbeeb8'),
      links: { embed: link('Film', '/api/demo/privileges') },
    },
    { ...ad(4008, news, 'Holiday hours', 'We stay open every day', '📅', 'e6dff5'), images: undefined },
    { ...ad(4009, news, 'For members', 'Double points on Mondays', '⭐🎁', 'fde3cf'), users: ['member'] },
    {
      ...ad(4010, ['app-best-sellers', 'app-promote'], 'Miso Ramen', 'Our best seller', '🍜🥢', 'fde3cf'),
      promotionType: 'Item',
      promotionId: groups[0]?.items[1]?.id,
    },
    ad(4011, ['app-best-sellers'], 'Pancake mornings', 'Until eleven', '🥞🍓', 'fbeeb8'),
    ad(4012, ['app-best-sellers'], 'Dumplings', 'Folded by hand', '🥟🥢', 'dcefd0'),
    {
      ...ad(4013, ['app-promote'], 'Sweet afternoons', 'All our desserts', '🍰🥞', 'f9d9d6'),
      promotionType: 'Category',
      promotionId: categories[2]?.id,
    },
  ];
}

export function appPopup(frequency: 'once' | 'session') {
  return {
    ...adOf('banner', 4014, ['app-home-popup'], 'Welcome', 'A treat with your first order', '🎉🧋', 'f9d9d6'),
    frequency,
  };
}

/** For a home whose slider is square. */
export function withSquareSlide(ad: ReturnType<typeof appAds>[number]) {
  // Compares the array itself, not its contents. It works because adOf keeps the list it is given
  // and the spreads in appAds carry the same reference on; a copied trigger would no longer match.
  return ad.trigger === slider ? { ...ad, images: { ...ad.images, banner: ad.images?.default } } : ad;
}
