/*
 * Plans the stores that guests browse in a directory: branches, food stalls and hotel restaurants,
 * with one helper for each kind, all of which go through studio. The name in each plan replaces
 * the one that studio composes. The long chain is exported apart: stores.ts takes it directly, not
 * by way of the showcase list. It is computed from an index, 50 stores to a row: index 0 is store
 * 70001 at 1.28, 103.7, and index 50 is store 70051 at 1.284, 103.7.
 */
import { giftMenu } from '../benefits-menu';
import { opensLater, weeklyHours } from '../opening-hours';
import type { StorePlan } from '../store-plan';
import type { Texts } from '../texts';
import { studio } from './studio';

const allDay = { startTime: '00:00', endTime: '23:59', type: 'open' as const };
/** Hours by weekday, as store cards need them, that are open whenever somebody tries the demo. */
const everyDay = weeklyHours(allDay.startTime, allDay.endTime, -1, allDay);
const AHEAD = ['takeaway-advance-order', 'delivery-advance-order'];
/**
 * Shared by many plans. Whoever needs one more mode spreads it into a new array; pushing to this
 * one would change the other stores too.
 */
const MODES = ['takeaway', 'dinein', 'delivery'];

function branch(id: number, name: Texts, address: string, at: StorePlan['at'], plan: Partial<StorePlan>) {
  // The plan comes last, so a branch can replace what is set here: 709 moves to brand 74, and 701
  // brings its own openings.
  return studio(id, '', { brandId: 70, name, address, at, modes: MODES, openings: everyDay, ...plan });
}

function stall(id: number, name: Texts, emoji: string, minutes: number, plan: Partial<StorePlan> = {}) {
  // The wait grows with the number of orders, counted from the stall's usual minutes: 10 gives 5,
  // 15 and 30. Minutes have to be above 5 for the shortest wait to stay above zero.
  const dynamicWaitingTimeMap = [
    { orders: '<5', time: minutes - 5 },
    { orders: '5-10', time: minutes + 5 },
    { orders: '>10', time: minutes + 20 },
  ];
  // A plan with changes of its own would replace this object whole, waiting times included, as the
  // plan is spread after it. Store 708 passes a plan, but with a closing message alone.
  const changes = { meta: { displayWaitingTime: minutes, dynamicWaitingTimeMap } };
  return studio(id, '', {
    name,
    emoji,
    modes: MODES,
    openings: everyDay,
    menu: giftMenu,
    settings: { discountInput: true },
    config: { mobileShowOrderPriceDetails: true },
    changes,
    ...plan,
  });
}

/** It brings dishes to the rooms, and to nobody else. */
function hotelRestaurant(id: number, name: Texts) {
  // store() sets requireSpot to false, and a plan has no field for it, so it has to come through
  // changes, which are laid over the finished record.
  const changes = { pos: { requireSpot: true } };
  return studio(id, '', { brandId: 72, name, modes: [...MODES, 'pickup'], changes });
}

/** Stores 700 to 710, and 715: the directory. */
export const directoryStores: StorePlan[] = [
  branch(
    700,
    ['Forkly City Bayfront', '福客里都會 海灣舫', 'フォークリー・シティ ベイフロント'],
    '2 Bayfront Avenue, Singapore 018972',
    [1.2838, 103.8591],
    { modes: [...MODES, 'catering'], features: AHEAD },
  ),
  branch(
    701,
    ['Forkly City Bugis', '福客里都會 武吉士', 'フォークリー・シティ ブギス'],
    '200 Victoria Street, Singapore 188021',
    [1.2995, 103.8554],
    { openings: opensLater(), features: AHEAD },
  ),
  branch(
    702,
    ['Forkly City Tiong Bahru', '福客里都會 中峇魯', 'フォークリー・シティ チョンバル'],
    '302 Tiong Bahru Road, Singapore 168732',
    [1.2863, 103.8272],
    { closedMessage: ['We are renovating.', '裝修中，暫停營業。', '改装のため休業中です。'] },
  ),
  branch(
    703,
    ['Forkly City Novena', '福客里都會 諾維娜', 'フォークリー・シティ ノベナ'],
    '238 Thomson Road, Singapore 307683',
    [1.3201, 103.8438],
    { suspended: ['takeaway'] },
  ),
  branch(
    704,
    ['Forkly City Tampines', '福客里都會 淡濱尼', 'フォークリー・シティ タンピネス'],
    '4 Tampines Central 5, Singapore 529510',
    [1.3525, 103.9447],
    { modes: [...MODES, 'catering'], features: [...AHEAD, 'pickup-quota'] },
  ),
  branch(
    705,
    ['Forkly City Jurong', '福客里都會 裕廊', 'フォークリー・シティ ジュロン'],
    '50 Jurong Gateway Road, Singapore 608549',
    [1.3331, 103.7433],
    {
      modes: ['takeaway', 'dinein', 'web'],
      features: ['queuing'],
      changes: { queues: [{ id: 1, active: 1 }] },
    },
  ),
  stall(706, ['Rice & Curry', '咖喱飯檔', 'ライス＆カレー'], '🍛🍚', 10),
  stall(707, ['Noodle Corner', '麵食檔', 'ヌードルコーナー'], '🍜🥟', 15),
  stall(708, ['Sweet Stop', '甜品檔', 'スイートストップ'], '🍧🍰', 10, {
    closedMessage: ['We are on holiday.', '休假中。', '休暇中です。'],
  }),
  branch(
    709,
    ['Forkly Corner Holland', '福客里小館 荷蘭村', 'フォークリー・コーナー ホランド'],
    '118 Holland Avenue, Singapore 278997',
    [1.3106, 103.7953],
    { brandId: 74 },
  ),
  hotelRestaurant(710, ['Harbour Lounge', '海港酒廊', 'ハーバーラウンジ']),
  hotelRestaurant(715, ['Harbour Pool Bar', '海港池畔吧', 'ハーバー・プールバー']),
];

/** Brand 71: stores 70001 to 72000, which differ only in name and place, on a grid over the island. */
export const longChainStores: StorePlan[] = Array.from({ length: 2000 }, (_, at) =>
  branch(
    70001 + at,
    `Forkly Express ${at + 1}`,
    `${at + 1} Express Way, Singapore ${100000 + at * 300}`,
    [1.28 + Math.floor(at / 50) * 0.004, 103.7 + (at % 50) * 0.0055],
    { brandId: 71 },
  ),
);
