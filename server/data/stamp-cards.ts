/*
 * Makes three stamp cards in different states: one in use, one completed and one expired. card
 * builds the common record, and the fields spread after it replace its defaults, as redemptions
 * does on the tea card.
 */
import { inDays } from './loyalty';
import { bothWays, greenTea, ramen } from './rewards';
import { texts, type Texts } from './texts';

function card(id: number, stamps: number, max: number, name: Texts, images: object) {
  const prizes: Record<number, object> = { 5: greenTea, 10: ramen };
  // Slots count from 0 and prizes from 1, so the tea sits in slot 4; a card of five has no slot
  // for the ramen.
  const stampSlots = Array.from({ length: max }, (_, at) =>
    prizes[at + 1] ? { stampRewards: [{ reward: prizes[at + 1] }] } : {},
  );
  const description = texts('description', [
    'One stamp for every order, a treat for every fifth.',
    '每張訂單一個印花，每五個印花換一份獎賞。',
    'ご注文ごとにスタンプ1個、5個ごとに特典。',
  ]);
  const template = { max, ...texts('name', name), ...description, images };
  return { id, enabled: true, stamps, redemptions: [], stampSlots, template };
}

export const stampCards = () => [
  {
    ...card(6030, 7, 10, ['Noodle card', '麵食印花卡', '麺カード'], {
      cardBg: bothWays('🥟🍜🍥', 'fdf0c8', 'wide'),
      stamp: bothWays('⭐', 'ffffff'),
    }),
    unlimited: true,
    expire: inDays(150),
  },
  {
    ...card(6031, 5, 5, ['Tea card', '茶飲印花卡', 'お茶カード'], {
      cardBg: bothWays('🍡🍵🍃', 'dff0d8', 'wide'),
    }),
    completed: true,
    redemptions: [5],
  },
  {
    ...card(6032, 2, 5, ['Summer card', '夏日印花卡', '夏のカード'], {}),
    expired: true,
    expire: inDays(-20),
  },
];
